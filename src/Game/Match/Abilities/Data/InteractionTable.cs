/*
 * Carries the switches that InteractionNode copies in, and can't be changed once it is
 * initialized. A table made without any settings has IsDefault on and every other switch off, so
 * readers must check IsDefault before they take a false switch for a choice.
 */
namespace Game.Match.Abilities;

/// <summary>Whom an effect may touch.</summary>
public sealed class InteractionTable
{
    /// <summary>Nobody chose anything: another table counts.</summary>
    public bool IsDefault { get; init; } = true;

    public bool AffectPlayersOnly { get; init; }
    public bool AffectAllies { get; init; }
    public bool AffectEnemies { get; init; }
    public bool AffectImmunityPlayers { get; init; }
    public bool AffectQuickImmunityPlayer { get; init; }
    public bool AffectOnKnockout { get; init; }
    public bool AffectInvincible { get; init; }
    public bool AffectUnderWater { get; init; }
    public bool AffectOnWater { get; init; }
    public bool AffectFlying { get; init; }
    public bool AffectSelf { get; init; }
    public bool AffectOnlyParentCharacters { get; init; }
    public bool SkipInsideBarrel { get; init; }
    public bool AffectOnlyVisibleCharacters { get; init; }
}
