using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Starts the rabbit's special: a short hop that it can repeat several times in a row. Its player's own client predicts it.</summary>
[Starts(SkillSubCategory.MiniDash)]
public sealed class MiniDashSpecialGameInputSystem : SpecialGameInputSystem
{
    private int HopTick => Special.InputTick + Special.InputDelay;

    /// <summary>The rabbit can hop only from the ground, not from water or in the middle of a jump.</summary>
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
        TurnToAim();
        if (!Movement.Exists())
            return;

        Movement.AddForce(Data.Get<float>(NetworkDataType.Dash) * Direction, HopTick, MovementForceType.Dash);
        foreach (var observer in PlayerObject.Each<IActiveSkillProgress>())
            observer.SkillStarted(PlayerObject, Skill, Special);
    }

    public override void ExecutePosNotify()
    {
        TurnToAim();
        ShowSpecial(new SpecialProperties("MiniDash") { Detail = HopTick });
    }
}
