/*
 * Cancels whichever special component of the player implements the interface, so one system serves
 * several specials. The server does it in ExecuteLogic, other machines in ExecutePosNotify.
 */
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Ends the active specials that implement <see cref="ICancellableSkill"/>, once on each machine.</summary>
[Cancels(SkillSubCategory.LowFlight)]
[Cancels(SkillSubCategory.AirPull)]
[Cancels(SkillSubCategory.Howl)]
[Cancels(SkillSubCategory.Mesmerize)]
[Cancels(SkillSubCategory.ChargedHorn)]
public sealed class GenericCancelGameInputSystem : CancelSpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        if (IsServer)
            Cancel();
    }

    public override void ExecutePosNotify()
    {
        if (!IsServer)
            Cancel();
    }

    /// <summary>
    /// Asks the same single component that Cancel looks up; a player without one is refused.
    /// </summary>
    protected override bool CanCancel() => PlayerObject.GetComponent<ICancellableSkill>() is { } special && special.CanCancel();

    private void Cancel()
    {
        if (PlayerObject.GetComponent<ICancellableSkill>() is { } special)
            special.Cancel();
    }
}
