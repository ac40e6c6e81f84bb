using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Players;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the panther: it leaps with its claws out, and fades when it becomes invisible.</summary>
public sealed partial class PantherRenderer : CharacterRenderer
{
    private const string Invisibility = "Invisibility";
    private const float SecondsOfClip = 0.6f;

    private static readonly AnimatorName Aiming = "Aiming";

    [Field] private Cloak _cloak = null!;
    [Field] private PooledParticleSystem? _takeOff;
    [Field] private PooledParticleSystem? _landing;

    /// <summary>Landing effect on water.</summary>
    [Field] private PooledParticleSystem? _waterLanding;

    /// <summary>Effect that is left behind when the panther becomes invisible.</summary>
    [Field] private PooledParticleSystem? _shade;

    /// <summary>Effect at the highest point of the leap.</summary>
    [Field] private PooledParticleSystem? _activeVfx;

    /// <summary>Replaces the effect above when the primal instinct is active.</summary>
    [Field] private PooledParticleSystem? _primalVfx;

    /// <summary>Height during the leap as a share of the highest point, over the share of the leap that has passed.</summary>
    [Field] private AnimationCurve _jumpInterpolation = AnimationCurve.Parse("0:0 0.5:1:flat 1:0", null);

    [Field] private float _jumpHeight = 1.8f;

    private CharacterLift _lift = null!;

    /// <summary>The panther's own player sees it more faintly than other animals while it is partly hidden.</summary>
    public override float PartlyHiddenOwn => 0.5f;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        IsAimingSpecial = false;
        switch (properties.Name)
        {
            case HideAndPounceController.Special:
                SetFloat(SpecialMultiplierParam, properties.Duration > 0 ? SecondsOfClip / properties.Duration : 1);
                base.ShowSpecialAnim(properties);
                _takeOff.Begin();
                StartRoutine(Fly(properties.Duration, _jumpHeight * properties.Range));
                break;
            case Invisibility:
                Vanish(properties);
                break;
        }
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name == Invisibility)
            _cloak.TakeOff(properties);
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        if (properties.Name == Invisibility)
            Vanish(properties);
    }

    public override void OnDeath()
    {
        base.OnDeath();
        Land();
    }

    public override void ResetState()
    {
        base.ResetState();
        _cloak.Drop();
        Land();
    }

    private bool HasInstinct => GetComponentInParent<PlayerRendererController>(includeInactive: true) is { } player && PrimalInstinct.IsAwake(player.SceneObject);

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _lift = new CharacterLift(this);
    }

    protected override void AimSpecial(bool isAiming)
    {
        SetBool(Aiming, isAiming);
        Weapons.EmptyHands(isAiming);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private void Vanish(SpecialProperties properties)
    {
        _shade.Begin();
        _cloak.PutOn(properties);
    }

    private IEnumerable<Wait> Fly(float seconds, float peak)
    {
        Weapons.EmptyHands(true);
        var isRising = true;
        for (var passed = 0f; passed < seconds; passed += Runtime.Current.Time.Delta)
        {
            _lift.Height = _jumpInterpolation.Evaluate(passed / seconds) * peak;
            if (isRising && passed >= seconds / 2)
            {
                isRising = false;
                (HasInstinct ? _primalVfx : _activeVfx).Begin();
            }

            yield return Wait.EndOfFrame;
        }

        Land();
        (IsOnWater ? _waterLanding : _landing).Begin();
    }

    private void Land()
    {
        _lift.Ground();
        Weapons.EmptyHands(false);
    }
}
