/*
 * Turns the use of a trap item into a spawned trap owned by the player, with its damage taken from
 * the skill's data.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Places a trap at the player's feet.</summary>
[Consumes(SkillSubCategory.Trap)]
public sealed partial class TrapGameInputSystem : ConsumableGameInputSystem
{
    [Dependency] private partial GameCore Core { get; }

    private const int TicksToClose = 14;

    protected override bool Use(SkillProfile skill)
    {
        var trap = Core.SceneObjectFactory.Instantiate<TrapController>(PlayerObject.Transform.Position, Quaternion.Identity);
        // Setup precedes the spawn because it marks the trap as not yet triggered. The ticks count
        // from the triggering step: tick 100 bites at 114.
        trap.Setup(skill.SkillData.Get<short>(NetworkDataType.Damage), TicksToClose, PlayerNetId);
        ServerSpawnController.SpawnObject(trap.SceneObject);
        return true;
    }
}
