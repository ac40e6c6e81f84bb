using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the tiger: a trail of stripes while it runs faster, and claw marks when it attacks.</summary>
public sealed partial class TigerRenderer : CharacterRenderer
{
    private const string Boost = "SpeedBoost";
    private const string Claw = "ClawAttack";
    private const float SecondsToTakeWeapon = 0.45f;

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _claw;
    [Field] private PooledParticleSystem? _speed;
    [Field] private PooledParticleSystem? _start;

    private bool _isBoosted;
    private float _pace;

    /// <summary>Called again whenever the speed changes. The duration in the properties is the speed as a multiple of the usual one.</summary>
    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Boost)
            return;

        _pace = properties.Duration;
        if (!_isBoosted)
        {
            _isBoosted = true;
            _speed.Begin();
            _start.Begin();
            base.ShowSpecialAnim(properties);
        }

        ShowPace();
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Boost)
            return;

        _isBoosted = false;
        _speed.End();
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        if (properties.Name != Claw)
            return;

        base.ShowPassiveAnim(properties);
        Weapons.EmptyHands(true);
        Weapons.FillHands(SecondsToTakeWeapon);
        _claw.Begin();
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);
    }

    /// <summary>Hides the trail of a hidden tiger, which would give it away.</summary>
    public override void SetOpacity(float opacity)
    {
        base.SetOpacity(opacity);
        if (!_isBoosted || !_speed.Exists() || _speed.IsPlaying == opacity > 0.1f)
            return;

        if (opacity > 0.1f)
        {
            _speed.Begin();
            ShowPace();
        }
        else
        {
            _speed.End();
        }
    }

    public override void ResetState()
    {
        base.ResetState();
        _isBoosted = false;
        _speed.End();
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    /// <summary>Makes the trail longer and denser the faster the tiger runs.</summary>
    private void ShowPace()
    {
        if (_speed.Exists() && _speed.IsBusy)
            _speed.StretchTrail(_pace, _pace);
    }
}
