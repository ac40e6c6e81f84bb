using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Screens.Tutorials;

/// <summary>Hurts the player badly, and waits until the player has picked up a med-kit. It makes sure that there is one.</summary>
public sealed partial class OnboardingCollectHealStep : OnboardingTutorialStep
{
    /// <summary>Share of the player's health that is left, from 0 to 1.</summary>
    [Field] private float _healPercentage = 0.1f;

    /// <summary>The effect that shows the blow.</summary>
    [Field, Presentation] private SceneObject? _blow;

    [Field, Presentation] private SoundEvent _blowSound;

    /// <summary>Seconds before the blow, so that the player sees and hears first that the last opponent has fallen.</summary>
    [Field] private float _delay;

    private DropPointers _pointersView = null!;
    private bool _isHurt;

    public override void Start()
    {
        _pointersView = new DropPointers(Match.View);
        After(_delay, Explode);
    }

    public override void FixedUpdate()
    {
        if (!_isHurt)
            return;

        if (HasMedKit)
        {
            Finished();
            return;
        }

        OfferMedKit();
        _pointersView.PointAt(MedKits);
    }

    public override void OnFinish() => _pointersView.PointAt([]);

    private void Explode()
    {
        // Shows the lion's text.
        base.Start();
        SpeakFromTop();
        Match.View.HealButton.SetActive(true);
        Hurt(Match.Health);
        OfferMedKit();
        _isHurt = true;
    }

    private void Hurt(HealthController health)
    {
        // The blow shows even if the player is that weak already, since it explains the med-kit.
        Strike(_blow, _blowSound, Player.Transform.Position);
        var damage = health.CurrentHealth - (int)MathF.Round(_healPercentage * health.MaxHealth);
        if (damage > 0)
            health.TakeDamage(damage, Player, ChangeHealthOrigin.DamageOnboarding, bypassInvincibility: false, isCritical: false);
    }
}
