namespace Engine.Network.Tests.Objects;

/// <summary>Attached to animals that live already.</summary>
public partial class Collar : NetworkBehaviour
{
    [Sync] public partial int Number { get; set; }

    public List<string> Heard { get; } = [];

    [ClientCall] public partial void RpcRing();
    private void OnRpcRing() => Heard.Add("ring");

    protected internal override void OnStartClient() => Heard.Add($"client {Number}");
}
