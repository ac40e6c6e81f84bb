/*
 * Turns changes in the player's health into what is seen and heard: damage, healing, being knocked
 * down, death and return. Callbacks that change health or bring the player back also redraw the
 * bar through ShowHealth, which does nothing without a renderer or health. Fire is kept apart:
 * OnTookDamage notes the time of arena fire, RefreshFire compares it with the clock, and
 * SwitchFire merges it with other sources.
 */
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Match.Players;

/// <remarks>Hits, falls, deaths and returns.</remarks>
public sealed partial class PlayerRendererController : IHealth, IHit, IHitClient, ICriticalHit, IOnMaxHealthChanged
{
    private const float SecondsOfFire = 0.5f;
    private const float SecondsUntilGone = 4;
    private const float SecondsOfPoints = 1.5f;

    /// <summary>
    /// Negative infinity makes the time since the last burn infinite, so a player whom arena fire
    /// never touched doesn't burn.
    /// </summary>
    private double _lastTimeTookRedzoneDamage = double.NegativeInfinity;
    private FireVfxOrigin _fireOrigins;
    private int _lastHealTick;

    /// <summary>
    /// One bit per source, so that one can go out while another burns on; Redzone and Molotov
    /// together are 2 | 4 = 6.
    /// </summary>
    [Flags]
    private enum FireVfxOrigin
    {
        None = 0,
        Redzone = 2,
        Molotov = 4,
    }

    private bool IsDead => _health.Exists() && _health.IsDead();

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (!Renderer.Exists())
            return;

        // Who is hit gives himself away.
        Renderer.SetOpacity(1, force: false);
        ShowHealth();
        // Label and tint get both losses as one sum, so 30 and 20 show as 50, while OnTakeDamage
        // gets the damage alone.
        Renderer.Label.ShowDamage(damage + shield);
        Character!.Look.PlayDamageTintAnimation(damage + shield);
        Character.OnTakeDamage(damage, origin);
        if (origin.IsArenaFire())
            _lastTimeTookRedzoneDamage = Runtime.Current.Time.Now;
    }

    public void OnReceiveHit(HitData hit)
    {
        if (Renderer.Exists() && Renderer.SceneObject.ActiveInHierarchy)
            Renderer.StartHitAnimation(hit);
    }

    public void OnReceiveHitClient(HitClientData data)
    {
        if (Renderer.Exists())
            Renderer.OnReceiveHitClient(data);
    }

    public void PlayCriticalHitEffect()
    {
        if (Renderer.Exists())
            Renderer.Status.ShowCriticalHit();
    }

    public void OnAddedShield() => ShowHealth();

    public void OnHealed(ChangeHealthOrigin origin)
    {
        // The bar is updated first, so it stays current even when the effects below are held back.
        // The opacity test there applies to all three origins in the pattern, not just the last.
        ShowHealth();
        if (!Renderer.Exists())
            return;

        // What heals all the time must not give away who hides.
        if (origin is ChangeHealthOrigin.HealAutoPassive or ChangeHealthOrigin.HealStandStillItem or ChangeHealthOrigin.HealItemBandage && Renderer.Opacity <= 0)
            return;

        if (origin == ChangeHealthOrigin.HealAutoPassive)
            Renderer.Status.ShowAutoHealEffect();
        else if (origin == ChangeHealthOrigin.HealStandStillItem)
            Renderer.Status.ShowHappyTreats();

        // With this item its own effect replaces the general one. The tick is stored only when the
        // effect is shown, so steady healing within the cooldown doesn't push the next one back.
        if (_player.Profile?.HasItem("gummy_vitamins") == true)
        {
            if (Tick - _lastHealTick < GameConstants.GummyVitaminsSFXTicksCooldown)
                return;

            _lastHealTick = Tick;
            Renderer.Status.ShowHealGummyVitamins();
        }
        else if (origin.ShouldTriggerHealEffect())
            Renderer.Status.ShowHealEffect();
    }

    public void OnMaxHealthChanged(int oldMaxHealth, int newMaxHealth, HealthData currentHealth) => RefreshStats();

    /// <summary>Knocked down.</summary>
    public void OnGround(SceneObject? attacker)
    {
        if (!Renderer.Exists())
            return;

        // Leftover predicted pushes would go on moving the drawn animal ahead of its player, so
        // they are dropped.
        _forcePrediction.Clear();
        StopAimRotationImmediately();
        HideDynamicAim(skillProfile: null);
        Renderer.SetOpacity(1, force: false);
        Renderer.ShowGroundAnim();
        Renderer.ChangeWeapon(InventorySlotType.None, weapon: null, weaponTexture: null, forceCreate: false);
    }

    public void OnRevive()
    {
        if (!Renderer.Exists())
            return;

        Renderer.SetOpacity(1, force: false);
        Renderer.ShowReviveAnim();
        Renderer.Label.SetPlayerUIVisible(true);
        ShowHealth();
        ShowLastWeaponUsed();
    }

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        if (!Renderer.Exists())
            return;

        _forcePrediction.Clear();
        // SetUnderWater leaves the depth at the water offset, so zero has to be set after it, not
        // before.
        SetUnderWater(false);
        SetDepth(0);
        Renderer.SetOpacity(1, force: true);
        Renderer.ShowDeathAnim();
        // Shown when the local main player is the attacker, but not if the dead player is the
        // holder or a child.
        if (attacker.Exists() && MainPlayer?.Behaviour is var own && own.Exists() && own.SceneObject == attacker && !IsHolder && !_player.IsChild)
            Renderer.Label.ShowKillInfo();

        Tween.After(SecondsUntilGone, HideDead).For(this);

        void HideDead()
        {
            // He may have come back within the four seconds, so death is checked again.
            if (!IsDead || !Renderer.Exists())
                return;

            // Nothing would lead the word of his death any more.
            Renderer.Label.HideKillInfo();
            Renderer.HideRenderer();
        }
    }

    public void OnRespawn() => ShowRespawn();

    /// <summary>Shows a player who has come back.</summary>
    public void ShowRespawn()
    {
        if (!Renderer.Exists())
            return;

        Renderer.ShowRespawn();
        ShowHealth();
        ShowLastWeaponUsed();
    }

    /// <summary>Shows the death of a player who comes back, and what it is worth.</summary>
    public void ShowFragPoints()
    {
        if (!Renderer.Exists())
            return;

        Renderer.ShowDeathAnim();
        var referee = GameCore.MatchReferee;
        var score = referee.Exists() ? referee.RulesCollection?.GetRulesComponent<ScoreVictoryRules>() : null;
        if (!score.Exists())
            return;

        SoundsManager.Play(SoundType.TdmFragIndicator, SceneObject);
        // The rules are asked with seconds: 90000 ms / 1000 = 90.
        Renderer.Label.ShowFragPoints(score.GetPointsPerKill(ToMilliseconds(referee!.TicksSinceMatchStarted) / 1000f));
        Tween.After(SecondsOfPoints, Renderer.Label.HideKillInfo).For(this);
    }

    private void ShowHealth()
    {
        if (Renderer.Exists() && _health.Exists())
            Renderer.Label.SetupHealthBar(_health);
    }

    /// <summary>
    /// After arena fire at 10.0 he still burns at 10.4 and is out at 10.5. Nothing here times the
    /// end, so this must be called repeatedly.
    /// </summary>
    private void RefreshFire() => SwitchFire(FireVfxOrigin.Redzone, Runtime.Current.Time.Now - _lastTimeTookRedzoneDamage < SecondsOfFire);

    /// <summary>The player burns as long as anything sets him on fire.</summary>
    private void SwitchFire(FireVfxOrigin origin, bool burns)
    {
        // The effect changes only on the way from or to None: 2 to 6 starts nothing new, 6 to 4
        // burns on, and 4 to 0 stops it.
        var before = _fireOrigins;
        _fireOrigins = burns ? before | origin : before & ~origin;
        if (before == FireVfxOrigin.None && _fireOrigins != FireVfxOrigin.None)
            Renderer!.Status.StartFireEffect();
        else if (before != FireVfxOrigin.None && _fireOrigins == FireVfxOrigin.None)
            Renderer!.Status.StopFireEffect();
    }
}
