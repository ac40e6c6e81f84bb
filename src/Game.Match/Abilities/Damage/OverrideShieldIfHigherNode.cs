namespace Game.Match.Abilities;

/// <summary>Gives the player a shield unless he has a better one.</summary>
public sealed partial class OverrideShieldIfHigherNode : ShieldNode
{
    protected override bool OverridesShield => true;
}
