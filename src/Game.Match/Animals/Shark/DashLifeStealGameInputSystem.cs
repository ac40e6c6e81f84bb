/*
 * Reads the special's values from the skill data and passes them to the dash controller on the
 * player object. The notify step shows the matching animation.
 */
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the shark's special. Its player's own client predicts it.</summary>
[Starts(SkillSubCategory.DashLifeSteal)]
public sealed class DashLifeStealGameInputSystem : SpecialGameInputSystem
{
    private float Speed => Data.Get<float>(NetworkDataType.Speed);
    private float Range => Data.Get<float>(NetworkDataType.Range);

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (PlayerObject.GetComponent<DashLifeStealController>() is { } dash)
        {
            dash.SetupAttack(
                Direction, Special.InputTick, Speed, Range, Data.Get<byte>(NetworkDataType.Knockback), Data.Get<short>(NetworkDataType.Damage), Data.Get<short>(NetworkDataType.Heal));
        }
    }

    /// <summary>
    /// Speed is distance per tick here, so the division gives ticks. A range of 7 at speed 2 takes
    /// 3.5 ticks, rounded up to 4, which is then converted to seconds.
    /// </summary>
    public override void ExecutePosNotify() =>
        ShowSpecial(new SpecialProperties(DashLifeStealController.Special, Duration: MathF.Ceiling(Range / Speed) / GameConstants.TicksPerSecond));
}
