using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Gives the peacock an advantage while its health is in a certain range.</summary>
public abstract partial class PostureController : GameNetworkBehaviour, IHealth
{
    private HealthController _health = null!;

    protected bool IsActive { get; private set; }

    protected abstract PeacockPosture Posture { get; }

    /// <summary>Effect that is shown while the posture is active.</summary>
    protected abstract EffectType Effect { get; }

    void IHealth.OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) => Reconsider();

    void IHealth.OnAddedShield() => Reconsider();

    void IHealth.OnHealed(ChangeHealthOrigin origin) => Reconsider();

    void IHealth.OnRevive() => Reconsider();

    void IHealth.OnFall() => Take(false);

    void IHealth.OnRespawn() => Take(Suits(1));

    /// <param name="health">Remaining share of the health without the shield, from 0 to 1.</param>
    protected abstract bool Suits(float health);

    /// <summary>Called on the server when the posture begins or ends.</summary>
    protected virtual void OnChange(bool isActive)
    {
    }

    protected override void AwakeCallback() => _health = GetComponent<HealthController>()!;

    protected override void StartServerCallback() => Take(Suits(1));

    [ClientCall(LastsUntil = nameof(RpcShow))] private partial void RpcShow(bool isActive);

    private void Reconsider() => Take(!_health.IsDead() && Suits(_health.CurrentHealthPercent));

    private void Take(bool isActive)
    {
        if (!IsServer || IsActive == isActive)
            return;

        IsActive = isActive;
        RpcShow(isActive);
        OnChange(isActive);
    }

    private void OnRpcShow(bool isActive)
    {
        if (!IsServer)
            IsActive = isActive;

        foreach (var shown in SceneObject.Each<IEffect>())
        {
            if (isActive)
                shown.StartEffect(Effect, 0);
            else
                shown.StopEffect(Effect);
        }

        // The other posture may already have begun, so the end of this one must not reset the animation.
        var posture = isActive ? Posture : PeacockPosture.Neutral;
        foreach (var other in SceneObject.Each<PostureController>())
        {
            if (other != this && other.IsActive)
                posture = other.Posture;
        }

        SceneObject.StartPassive(new SpecialProperties($"{posture}"));
    }
}

/// <summary>Postures of a peacock, which depend on its health.</summary>
public enum PeacockPosture
{
    Neutral,
    Shameful,
    Graceful,
}
