#pragma once

#include <optional>

#include "sim/building/building_dao.h"
#include "view/building/building_site.h"
#include "view/building/farmland.h"
#include "view/building/wall_joints.h"
#include "view/building/worker_station.h"

class Scope;

// A building as it stands on the screen: itself, its ruin, or the site where it is built. It follows the match's record
// of it and changes nothing there.
class Building {
public:
    // One that stood there before the player looked is shown as it is, without any ado.
    Building(Scope& scene, const BuildingDao& record, bool wasThere);

    // Ten times a second.
    void Follow(const BuildingDao& record);

    // Somebody touched or entered it.
    void Respond();

    // It is gone, and so are its workers.
    void OnRemoved() const;

    void Draw(ModelCrowd& crowd, double now) const;
    void DrawFields(ModelCrowd& crowd) const;

private:
    void FollowLevel(const BuildingDao& record);
    void FollowWork(const BuildingDao& record);
    void FollowState(const BuildingDao& record);
    void ChooseModel(const std::string& name);
    void SetOpen(bool open, const BuildingDao& record);
    void SetBuilder(bool wanted);
    void GiveOffSmoke(bool isSite);
    void PlayEffect(std::string_view key) const;
    Matrix4 PlaceOfEffects() const;
    double Now() const;

    Scope& _scene;
    const TileIndex _tile;
    const int _width;
    const Vector3 _middle;
    bool _wasThere;  // Until it has been shown for the first time.

    const BuildingConfig* _config = nullptr;
    WallPiece _wall;
    const Model& _ruin;
    const Model* _model = nullptr;
    std::string_view _clip;
    Matrix4 _place;

    std::optional<BuildingSite> _site;
    bool _hasBuilder = false;
    bool _stands = false;      // The building itself is to be seen.
    bool _isOpen = false;      // Its own workers are there,
    bool _isFinished = false;  // and no others.
    bool _isDamaged = false;

    // Chosen when it opens for the first time.
    std::optional<WorkerStation> _station;
    std::optional<Farmland> _farmland;

    // When it last rose from the ground, answered a touch and gave off smoke.
    double _risen = -1e9, _touched = -1e9, _smoked = -1e9;

    // What comes out of it while it works, from one place after the other.
    struct Source {
        std::string_view effect;
        Vector3 position;
    };
    std::vector<Source> _sources;
    size_t _nextSource = 0;
};
