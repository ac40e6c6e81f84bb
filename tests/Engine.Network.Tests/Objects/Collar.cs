namespace Engine.Network.Tests.Objects;

/// <summary>A component that is added to animals after their spawn.</summary>
public partial class Collar : NetworkBehaviour
{
    [Sync] public partial int Number { get; set; }

    public List<string> Heard { get; } = [];

    [ClientCall] public partial void RpcRing();
    private void OnRpcRing() => Heard.Add("ring");

    protected internal override void OnStartClient() => Heard.Add($"client {Number}");
}
