namespace Game.Match.Abilities;

/// <summary>Tells the programs of players from a dedicated server.</summary>
public sealed partial class IfClient : IfTestNode
{
    protected override bool IfTest() => AbilityInstance.AbilitySystemObject.IsClient;
}
