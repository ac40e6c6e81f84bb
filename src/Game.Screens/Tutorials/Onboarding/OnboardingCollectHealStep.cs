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

    private DropPointers _pointersView = null!;

    public override void Start()
    {
        base.Start();
        _pointersView = new DropPointers(Match.View);
        Match.View.HealButton.SetActive(true);
        Hurt(Match.Health);
        OfferMedKit();
    }

    public override void FixedUpdate()
    {
        if (HasMedKit)
        {
            Finished();
            return;
        }

        OfferMedKit();
        _pointersView.PointAt(MedKits);
    }

    public override void OnFinish() => _pointersView.PointAt([]);

    private void Hurt(HealthController health)
    {
        // The blow shows even if the player is that weak already, since it explains the med-kit.
        Strike(_blow, _blowSound, Player.Transform.Position);
        var damage = health.CurrentHealth - (int)MathF.Round(_healPercentage * health.MaxHealth);
        if (damage > 0)
            health.TakeDamage(damage, Player, ChangeHealthOrigin.DamageOnboarding, bypassInvincibility: false, isCritical: false);
    }
}
