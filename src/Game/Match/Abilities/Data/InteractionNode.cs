/*
 * Turns the switches set on this data node into one InteractionTable that the graph reads as the
 * node's value. Initialize must run first, because it builds the table from the switches as they
 * are then. Every later read hands out that same table.
 */
using Engine;

namespace Game.Match.Abilities;

/// <summary>Says whom an effect of the graph may touch.</summary>
public sealed partial class InteractionNode : DataNode<InteractionTable>
{
    private InteractionTable? _table;

    [Field] public bool AffectPlayersOnly { get; set; }
    [Field] public bool AffectAllies { get; set; }
    [Field] public bool AffectEnemies { get; set; }
    [Field] public bool AffectImmunityPlayers { get; set; }
    [Field] public bool AffectQuickImmunityPlayer { get; set; }
    [Field] public bool AffectOnKnockout { get; set; }
    [Field] public bool AffectInvincible { get; set; }
    [Field] public bool AffectUnderWater { get; set; }
    [Field] public bool AffectOnWater { get; set; }
    [Field] public bool AffectFlying { get; set; }
    [Field] public bool AffectSelf { get; set; }
    [Field] public bool AffectOnlyParentCharacters { get; set; }
    [Field] public bool SkipInsideBarrel { get; set; }
    [Field] public bool AffectOnlyVisibleCharacters { get; set; }

    public override InteractionTable? Value
    {
        // Null until Initialize has run. A switch changed afterwards doesn't show here until
        // Initialize runs again.
        get => _table;
        set { }
    }

    /// <summary>
    /// IsDefault is turned off explicitly, since a new table starts with it on. So even a node with
    /// all switches off counts as a choice. A new switch must be copied here too, or it stays false
    /// in the table.
    /// </summary>
    public override void Initialize(IAbilityInstance abilityInstance) => _table = new InteractionTable
    {
        IsDefault = false,
        AffectPlayersOnly = AffectPlayersOnly,
        AffectAllies = AffectAllies,
        AffectEnemies = AffectEnemies,
        AffectImmunityPlayers = AffectImmunityPlayers,
        AffectQuickImmunityPlayer = AffectQuickImmunityPlayer,
        AffectOnKnockout = AffectOnKnockout,
        AffectInvincible = AffectInvincible,
        AffectUnderWater = AffectUnderWater,
        AffectOnWater = AffectOnWater,
        AffectFlying = AffectFlying,
        AffectSelf = AffectSelf,
        AffectOnlyParentCharacters = AffectOnlyParentCharacters,
        SkipInsideBarrel = SkipInsideBarrel,
        AffectOnlyVisibleCharacters = AffectOnlyVisibleCharacters,
    };
}
