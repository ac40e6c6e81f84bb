using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Lets the rabbit hop a little, several times in a row.</summary>
[Starts(SkillSubCategory.MiniDash)]
public sealed class MiniDashSpecialGameInputSystem : SpecialGameInputSystem
{
    private int HopTick => Special.InputTick + Special.InputDelay;

    /// <summary>Only from firm ground.</summary>
    public override bool Validate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return PlayerObject.Exists()
            && PlayerObject.GetComponent<PlayerStatusController>() is not { Status: not PlayerStatus.Ground } and not { IsJumping: true }
            && base.Validate(out error);
    }

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (!Movement.Exists())
            return;

        Movement.AddForce(Data.Get<float>(NetworkDataType.Dash) * Direction, HopTick, MovementForceType.Dash);
        foreach (var observer in PlayerObject.Each<IActiveSkillProgress>())
            observer.SkillStarted(PlayerObject, Skill, Special);
    }

    public override void ExecutePosNotify() => ShowSpecial(new SpecialProperties("MiniDash", Damage: HopTick));
}
