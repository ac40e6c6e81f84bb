/*
 * Passes a player's request on to the invisibility component, on the server only; its synced state
 * then tells clients.
 */
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Ends its player's invisibility early.</summary>
[Cancels(SkillSubCategory.Invisibility)]
public sealed class CancelInvisibilityGameInputSystem : CancelSpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        if (IsServer && PlayerObject.GetComponent<InvisibilityController>() is { } invisibility)
            invisibility.CancelInvisibility();
    }

    /// <summary>
    /// Does not test for invisibility, which CancelInvisibility checks itself.
    /// </summary>
    protected override bool CanCancel() => PlayerObject.GetComponent<InvisibilityController>().Exists();
}
