using System.Numerics;
using Engine.Ui;
using Game.Match.Players;
using Game.Platform.Collections;

namespace Game.Match.Animals;

/// <summary>The shadow on the ground below a flying eagle. It grows until the eagle lands, so that players can tell when that will be.</summary>
public sealed partial class FlyDiveShadowAnimationController : Behaviour
{
    private const float Height = 0.09f;
    private const float SecondsOfBeat = 0.7f;

    /// <summary>Share of the wingspan by which a beat of the wings narrows the shadow.</summary>
    private const float BeatDepth = 0.22f;

    /// <summary>Size of the shadow over the share of the flight that has passed.</summary>
    [Field] private AnimationCurve _flyAnimationCurve = null!;

    [Field] private SpriteRenderer _picture = null!;

    private PlayerRenderer? _player;
    private double _takeOff;
    private float _duration;

    /// <param name="duration">Duration of the flight in seconds.</param>
    /// <param name="left">Seconds until the landing. Players may see the eagle only in the middle of its flight.</param>
    public void Play(float duration, float left)
    {
        (_takeOff, _duration) = (Runtime.Current.Time.Now - (duration - left), duration);
        SceneObject.SetActive(true);
    }

    public void Stop() => SceneObject.SetActive(false);

    protected override void Awake() => _player = GetComponentInParent<PlayerRenderer>(includeInactive: true);

    protected override void LateUpdate()
    {
        if (!_player.Exists() || !_player.Character.Exists())
            return;

        // The eagle's own body is hidden while it flies, which is no reason to hide the shadow.
        _picture.Enabled = _player.Opacity > 0;
        var seconds = (float)(Runtime.Current.Time.Now - _takeOff);
        var size = _flyAnimationCurve.Evaluate(Math.Min(seconds / _duration, 1));
        var beat = (1 - MathF.Cos(seconds / SecondsOfBeat * MathF.Tau)) / 2;
        Transform.LocalScale = new Vector3(size * (1 - beat * BeatDepth), 1, size);
        Transform.SetPose(_player.Character.Transform.Position with { Y = Height }, _player.Character.Rotation);
    }
}
