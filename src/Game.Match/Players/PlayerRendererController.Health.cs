using System.Numerics;
using Engine.Particles;
using Game.Match.Effects;
using Game.Match.Health;

namespace Game.Match.Players;

/// <remarks>The bar above the animal follows its health; the dead are gone until they return.</remarks>
public sealed partial class PlayerRendererController : IHealth, IHitClient, IOnMaxHealthChanged
{
    private static readonly Vector3 Chest = new(0, 0.7f, 0);

    private HealthController? _health;
    private PooledParticleSystem? _deathEffect;
    private PooledParticleSystem? _respawnEffect;

    public void OnReceiveHitClient(HitClientData data)
    {
        if (Character.Exists())
            Character.Hit();
    }

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) => ShowHealth();

    public void OnHealed(ChangeHealthOrigin origin) => ShowHealth();

    public void OnMaxHealthChanged(int oldMaxHealth, int newMaxHealth, HealthData currentHealth) => ShowHealth();

    /// <summary>Knocked down.</summary>
    public void OnGround(SceneObject? attacker)
    {
        if (Character.Exists())
            Character.IsDown = true;
    }

    public void OnRevive()
    {
        if (Character.Exists())
            Character.IsDown = false;

        ShowRenderer();
        ShowHealth();
    }

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon) => PlayFragPointsVfx();

    /// <summary>Lets the animal go in a cloud.</summary>
    public void PlayFragPointsVfx()
    {
        Play(ref _deathEffect, "Landing");
        if (Character.Exists())
            Character.SetVisible(false);
    }

    public void PlayRespawnVfx() => Play(ref _respawnEffect, "HealSparkle");

    public void ShowRenderer()
    {
        if (Character.Exists())
            Character.SetVisible(true);
    }

    private void ShowHealth()
    {
        if (Character.Exists() && _health.Exists())
            Character.SetHealth(_health.CurrentHealth, _health.MaxHealth);
    }

    private void Play(ref PooledParticleSystem? effect, string name)
    {
        if (!effect.Exists())
        {
            effect = new SceneObject(name, SceneObject).AddComponent<PooledParticleSystem>();
            effect.Template = Assets.Load<ParticleSystem>(name);
            effect.Transform.LocalPosition = Chest;
        }

        effect.Play();
    }
}
