using Engine.Network;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Notifies clients of the hits on its object.</summary>
[Reusable]
public sealed partial class HitClientDelegateController : GameNetworkBehaviour, IHit
{
    public void OnReceiveHit(HitData hit)
    {
        if (IsServer)
            RpcOnReceiveHit(new HitClientData(hit.SkillCategory, hit.SkillSubCategory));
    }

    [ClientCall] public partial void RpcOnReceiveHit(HitClientData data);

    private void OnRpcOnReceiveHit(HitClientData data)
    {
        foreach (var shown in SceneObject.Each<IHitClient>())
            shown.OnReceiveHitClient(data);
    }
}
