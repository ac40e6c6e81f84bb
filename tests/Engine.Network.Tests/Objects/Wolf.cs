namespace Engine.Network.Tests.Objects;

/// <summary>A derived component that adds fields, and a call with the same name as one of its base.</summary>
public partial class Wolf : Animal
{
    [Sync] public partial short Rage { get; set; }

    [ClientCall] public partial void RpcReset(Bite bite);
    private void OnRpcReset(Bite bite) => Heard.Add($"reset {bite.X} {bite.Y}");
}
