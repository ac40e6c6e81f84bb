/*
 * Turns a player's damage, healing, knock-down, revival, death and respawn into changes of the
 * label, status effects, animation, motion and weapon. The renderer is looked up through the
 * player at each use, and the visuals are skipped while there is none. OnRevive takes back what
 * OnGround did to the label and weapon, and OnDied and ShowFragPoints share ShowDeath. Kill signs
 * and dead bodies are removed later by tweens, which must cope with what has happened to the
 * player meanwhile.
 */
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Match.Players;

/// <summary>Shows a player's damage, knock-downs, deaths and respawns.</summary>
internal sealed class PlayerFate(PlayerRendererController player, PlayerController owner, HealthController? health)
{
    private const float SecondsUntilGone = 4;
    private const float SecondsOfPoints = 1.5f;

    private readonly GummyVitamins _vitamins = new(owner, GameConstants.GummyVitaminsSFXTicksCooldown);

    private PlayerRenderer? Renderer => player.Renderer;

    /// <summary>
    /// The number and the tint use damage plus shield, while the character gets the damage alone. A
    /// hit of 30 with 20 more taken by the shield tints for 50.
    /// </summary>
    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (!Renderer.Exists())
            return;

        // Damage reveals a hidden player.
        Renderer.SetOpacity(1, force: false);
        ShowHealth();
        Renderer.Label.ShowDamage(CharacterObject.GetShownHealth(damage + shield, owner.Profile?.CharacterLevel ?? 0));
        player.Character!.Look.PlayDamageTintAnimation(damage + shield);
        player.Character.OnTakeDamage(damage, origin);
        // A break needs both: this hit took some shield, and none is left. A hit on a player
        // without a shield therefore shows no break.
        if (shield > 0 && health is { CurrentShield: <= 0 })
            Renderer.Status.ShowShieldBreak();

        // Each such hit renews the one-second window in which PlayerFire keeps the flames burning.
        if (origin.IsArenaFire())
            player.Fire.OnArenaFire();
    }

    public void OnAddedShield()
    {
        ShowHealth();
        if (Renderer.Exists())
            Renderer.Status.ShowShield();
    }

    public void OnHealed(ChangeHealthOrigin origin)
    {
        // The bar is refreshed even if the checks below suppress the effects.
        ShowHealth();
        if (!Renderer.Exists() || health is { HasGained: false })
            return;

        // For these origins an effect would show where a fully transparent player is.
        if (origin.IsUnseenOnInvisible() && Renderer.Opacity <= 0)
            return;

        // These two effects do not replace the general one, which is still chosen below.
        if (origin == ChangeHealthOrigin.HealAutoPassive)
            Renderer.Status.ShowAutoHealEffect();
        else if (origin == ChangeHealthOrigin.HealStandStillItem)
            Renderer.Status.ShowHappyTreats();

        if (_vitamins.AreTaken)
        {
            // Kept as an inner condition, so that a refusal by the cooldown does not fall through
            // to the general heal effect.
            if (_vitamins.TryShow())
                Renderer.Status.ShowHealGummyVitamins();
        }
        else if (origin.ShouldTriggerHealEffect())
            Renderer.Status.ShowHealEffect();
    }

    /// <summary>Shows that the player was knocked down.</summary>
    public void OnGround(SceneObject? attacker)
    {
        if (!Renderer.Exists())
            return;

        // Brings a diver back up and drops predicted forces. It uses the renderer unchecked, hence
        // the test above.
        player.Motion.Fall();
        // Has no effect while the facing is locked or a shot still turns the animal.
        player.Facing.Stop();
        player.HideDynamicAim(skillProfile: null);
        Renderer.SetOpacity(1, force: false);
        Renderer.ShowGroundAnim();
        Renderer.Label.SetKnockedDown(true);
        player.Weapon.Drop();
    }

    public void OnRevive()
    {
        if (!Renderer.Exists())
            return;

        Renderer.SetOpacity(1, force: false);
        Renderer.ShowReviveAnim();
        Renderer.Label.SetKnockedDown(false);
        Renderer.Label.SetPlayerUIVisible(true);
        ShowHealth();
        player.Weapon.TakeUp();

        // Clients show the regained health when they receive it.
        if (GameCore.IsServer && health is { LastChangeHealthOrigin: ChangeHealthOrigin.HealRevive })
            OnHealed(ChangeHealthOrigin.HealRevive);
    }

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        if (!Renderer.Exists())
            return;

        Renderer.SetOpacity(1, force: true);
        ShowDeath(Renderer);
        // The pattern on own also matches null, so Exists has to follow. The sign appears only if
        // the attacker is the main player's own object.
        if (attacker.Exists() && player.MainPlayer?.Behaviour is var own && own.Exists() && own.SceneObject == attacker && !player.IsHolder && !owner.IsChild)
        {
            Renderer.Label.ShowKillInfo();
            Tween.After(SecondsOfPoints, Renderer.Label.HideKillInfo).For(player);
        }

        Tween.After(SecondsUntilGone, HideDead).For(player);

        void HideDead()
        {
            // Tested when the time is up, as a player who respawned within the four seconds must
            // stay visible.
            if (player.IsDead && Renderer.Exists())
                Renderer.HideRenderer();
        }
    }

    /// <summary>Shows a player who has respawned.</summary>
    public void ShowRespawn()
    {
        if (!Renderer.Exists())
            return;

        Renderer.ShowRespawn();
        ShowHealth();
        player.Weapon.TakeUp();
    }

    /// <summary>Shows the death of a player who will respawn, and the points that it brings.</summary>
    /// <param name="points">The points; 0 if nobody gets any.</param>
    public void ShowFragPoints(int points)
    {
        // Comes before the renderer check, so the voice also ends for a player who is not drawn.
        if (player.GetComponent<PlayerSoundController>() is { Character: var voice } && voice.Exists())
            voice.Expire();

        if (!Renderer.Exists())
            return;

        ShowDeath(Renderer);
        // Without points the death is still shown, but neither sound nor sign.
        if (points == 0)
            return;

        SoundsManager.Play(SoundType.TdmFragIndicator, player.SceneObject);
        Renderer.Label.ShowFragPoints(points);
        // Both kinds of kill sign share one flag in the label, so this call ends either.
        Tween.After(SecondsOfPoints, Renderer.Label.HideKillInfo).For(player);
    }

    /// <summary>Plays the death animation, at the surface if the animal dived. Also takes the weapon away, which the animal may have been about to draw.</summary>
    private void ShowDeath(PlayerRenderer renderer)
    {
        player.Motion.Die();
        renderer.ShowDeathAnim();
        player.Weapon.Drop();
    }

    private void ShowHealth()
    {
        if (Renderer.Exists() && health.Exists())
            Renderer.Label.SetupHealthBar(health);
    }
}
