using Game.Match.Arena;

namespace Game.Match.Triggers;

/// <summary>Triggers skills when the player enters or leaves a building.</summary>
/// <remarks>The event's data is true on entering.</remarks>
public sealed partial class BuildingChangeTriggerBehaviour : TriggerBehaviour<bool>, IBuilding
{
    public void OnEnterBuilding() => CheckTrigger(true);

    public void OnExitBuilding() => CheckTrigger(false);
}
