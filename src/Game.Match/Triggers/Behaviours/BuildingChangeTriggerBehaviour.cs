using Game.Match.Arena;

namespace Game.Match.Triggers;

/// <summary>Sets off skills when the player enters or leaves a building.</summary>
/// <remarks>The event is true on entering.</remarks>
public sealed partial class BuildingChangeTriggerBehaviour : TriggerBehaviour<bool>, IBuilding
{
    public void OnEnterBuilding() => CheckTrigger(true);

    public void OnExitBuilding() => CheckTrigger(false);
}
