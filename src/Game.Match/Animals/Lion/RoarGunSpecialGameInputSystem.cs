/*
 * Refuses the special unless PlayerObject exists, carries a RoarGunController that is not in use,
 * and passes the base check. ExecuteLogic then hands that controller its delay in ticks, while
 * ExecutePosNotify gives it to the animation in seconds.
 */
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the lion's special, unless a roar is still going on. Its player's own client predicts it.</summary>
[Starts(SkillSubCategory.RoarGunSpecial)]
public sealed class RoarGunSpecialGameInputSystem : SpecialGameInputSystem
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return PlayerObject.Exists() && PlayerObject.GetComponent<RoarGunController>() is { IsUsing: false } && base.PreValidate(out error);
    }

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        TurnToAim();
        // An input stamped ahead of the current tick lengthens the delay: InputTick 105 at Tick
        // 100 adds 5 ticks, while InputTick 98 adds 0.
        if (PlayerObject.GetComponent<RoarGunController>() is { } roar)
            roar.StartRoar(WholeTicksOf(NetworkDataType.EndDelay) + Math.Max(0, Special.InputTick - Tick), Special.MoveDir);
    }

    public override void ExecutePosNotify()
    {
        TurnToAim();
        if (IsClient && PlayerObject.GetComponent<RoarGunController>() is { } roar)
            roar.StartSpecialAnimation(WholeTicksOf(NetworkDataType.EndDelay) / (float)GameConstants.TicksPerSecond, Special.MoveDir);
    }
}
