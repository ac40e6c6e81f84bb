using System.Numerics;
using Engine.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Notifies clients of the hits on its object.</summary>
[Reusable]
public sealed partial class HitClientDelegateController : GameNetworkBehaviour, IHit
{
    public void OnReceiveHit(HitData hit)
    {
        if (!IsServer)
            return;

        // Damage reveals a hidden victim. Clients would otherwise show the hit where they saw the victim last.
        if (GetComponent<HealthController>() is { } health)
            health.TellWhere(GetComponent<VisibilityController>());

        RpcOnReceiveHit(new HitClientData(hit.SkillCategory, hit.SkillSubCategory));
    }

    /// <summary>Shows clients a hit of an attack that they do not follow themselves.</summary>
    internal void Show(HitData hit)
    {
        if (IsServer)
            RpcShowHit(HealthController.Saturate(hit.Damage), hit.Direction.ToVector2(), hit.SkillCategory, hit.SkillSubCategory);
    }

    [ClientCall] public partial void RpcOnReceiveHit(HitClientData data);

    [ClientCall(IsForViewers = true)] private partial void RpcShowHit(short damage, Vector2 direction, SkillCategory category, SkillSubCategory subCategory);

    private void OnRpcOnReceiveHit(HitClientData data)
    {
        foreach (var shown in SceneObject.Each<IHitClient>())
            shown.OnReceiveHitClient(data);
    }

    private void OnRpcShowHit(short damage, Vector2 direction, SkillCategory category, SkillSubCategory subCategory)
    {
        if (IsServer)
            return;

        var hit = new HitData(0, -1, damage, 0, direction.ToVector3(), Transform.Position, 0, category, subCategory, IsCritical: false, StatusShootArray: null);
        foreach (var receiver in GetComponents<IHit>())
            receiver.OnReceiveHit(hit);
    }
}
