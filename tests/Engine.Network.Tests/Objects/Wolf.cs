namespace Engine.Network.Tests.Objects;

/// <summary>Adds fields and a call of a name that its base has, too.</summary>
public partial class Wolf : Animal
{
    [Sync] public partial short Rage { get; set; }

    [ClientCall] public partial void RpcReset(Bite bite);
    private void OnRpcReset(Bite bite) => Heard.Add($"reset {bite.X} {bite.Y}");
}
