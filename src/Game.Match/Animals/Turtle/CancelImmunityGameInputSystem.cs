/*
 * Ends the shell in two steps: ExecuteLogic ends the immunity itself and ExecutePosNotify ends
 * what is shown, each doing nothing if its component is absent.
 */
using Game.Match.Health;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Ends the turtle's special early.</summary>
[Cancels(SkillSubCategory.Immunity)]
public sealed class CancelImmunityGameInputSystem : CancelSpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        if (PlayerObject.GetComponent<ImmunityController>() is { } immunity)
            immunity.CancelImmunity();
    }

    public override void ExecutePosNotify()
    {
        if (PlayerObject.GetComponent<ImmunitySpecialObserver>() is { } shown)
            shown.StopSpecial();
    }

    /// <summary>
    /// Once the immunity has run out, there is nothing left to cancel.
    /// </summary>
    protected override bool CanCancel() => !Health.IsDead() && PlayerObject.IsImmune;
}
