/*
 * Passes what happens to a player's health on to the animal that stands for him. AwakeCallback
 * finds the health and waits for the player's start, and ShowModel then attaches the animal.
 * Events can arrive before that or when no animal could be attached, so each use of Character
 * checks that it exists. Dying hides the animal and reviving shows it again; the object itself
 * stays.
 */
using System.Numerics;
using Engine;
using Engine.Particles;
using Game.Match.Characters;
using Game.Match.Core;
using Game.Match.Health;
using Game.Presentation.Effects;

namespace Game.Presentation.Characters;

/// <summary>Gives a player of the match his animal, with his name and his health above it.</summary>
public sealed class PlayerRendererController : GameBehaviour, IHealth, IHitClient, IOnMaxHealthChanged
{
    private static readonly Vector3 Chest = new(0, 0.7f, 0);

    private HealthController? _health;
    /// <summary>
    /// Both effects are created at their first use and kept for later ones.
    /// </summary>
    private PooledParticleSystem? _deathEffect;
    private PooledParticleSystem? _respawnEffect;

    /// <summary>The animal, once the player's profile is known.</summary>
    public CharacterRenderer? Character { get; private set; }

    public void OnReceiveHitClient(HitClientData data)
    {
        if (Character.Exists())
            Character.Hit();
    }

    /// <summary>
    /// The amounts are ignored: ShowHealth reads the current values from the health controller, so
    /// a missed event leaves no lasting error.
    /// </summary>
    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) => ShowHealth();

    public void OnHealed(ChangeHealthOrigin origin) => ShowHealth();

    public void OnRevive()
    {
        ShowRenderer();
        ShowHealth();
    }

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon) => PlayFragPointsVfx();

    public void OnMaxHealthChanged(int oldMaxHealth, int newMaxHealth, HealthData currentHealth) => ShowHealth();

    /// <summary>Lets the animal go in a cloud.</summary>
    public void PlayFragPointsVfx()
    {
        // The cloud hangs on the player's object and not on the animal, which is hidden right
        // after.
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

    protected override void AwakeCallback()
    {
        _health = GetComponent<HealthController>();
        // The profile names the animal to load, so the model waits for the player's start.
        GetComponent<PlayerController>()!.AddStartHandler(_ => ShowModel());
    }

    private void ShowModel()
    {
        var player = GetComponent<PlayerController>()!;
        var name = CharacterExtension.CharIdToCharacterEnum(player.Profile?.CharacterKey).ToString();
        Character = CharacterRenderer.Attach(SceneObject, name);
        if (!Character.Exists())
            return;

        Character.IsOwn = player.IsLocalPlayer;
        Character.SetName(player.Profile?.Name ?? "");
        // Catches up on health events that came before there was an animal; a player who is
        // already dead stays hidden until he revives.
        ShowHealth();
        if (_health.Exists() && _health.IsReallyDead())
            Character.SetVisible(false);
    }

    private void ShowHealth()
    {
        if (Character.Exists() && _health.Exists())
            Character.SetHealth(_health.CurrentHealth, _health.MaxHealth);
    }

    /// <summary>
    /// Taking the field by reference lets the first call store the new effect there, so the second
    /// call finds it and just plays it.
    /// </summary>
    private void Play(ref PooledParticleSystem? effect, string name)
    {
        if (!effect.Exists())
        {
            effect = new SceneObject(name, SceneObject).AddComponent<PooledParticleSystem>();
            effect.Template = AssetDatabase.Current.Load<ParticleSystem>(name);
            effect.Transform.LocalPosition = Chest;
        }

        effect.Play();
    }
}
