using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>The tiger leaves its stripes behind when it runs, and three of them on whoever comes too close.</summary>
public sealed partial class TigerRenderer : CharacterRenderer
{
    private const string Boost = "SpeedBoost";
    private const string Claw = "ClawAttack";

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _claw;
    [Field] private PooledParticleSystem? _speed;
    [Field] private PooledParticleSystem? _start;

    private bool _isBoosted;
    private float _pace;

    /// <summary>Comes again with each change of the speed, of which the duration tells how many times the usual one it is.</summary>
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
        _claw.Begin();
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);
    }

    /// <summary>Nobody follows a hidden tiger by its trail.</summary>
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

    /// <summary>The faster it runs, the longer and the denser its stripes are.</summary>
    private void ShowPace()
    {
        if (_speed.Exists() && _speed.IsBusy)
            _speed.StretchTrail(_pace, _pace);
    }
}
