namespace Game.Match.Abilities;

/// <summary>Tells the server, or a host, from clients.</summary>
public sealed partial class IfServer : IfTestNode
{
    protected override bool IfTest() => AbilityInstance.AbilitySystemObject.IsServer;
}
