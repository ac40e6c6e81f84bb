/*
 * Plays one fade at a time on the group that holds both sides of the screen. FollowPlayer ties the
 * view to the health of the local player, and the events of that health then drive it: damage
 * plays a single flash, low health starts an endless pulse, normal health ends the pulse, and a
 * fall or death fades the tint out. Hits during a pulse are ignored, because a flash would replace
 * it.
 */
using Engine.Ui;
using Game.Match.Health;
using Game.Match.Players;

namespace Game.Screens.Hud;

/// <summary>Tints both sides of the screen: with a flash for each hit, and with a slow pulse while the player has little health.</summary>
public sealed partial class GameplayDangerView : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const float FadeInDuration = 0.1f;
    private const float ShortestFlash = 0.5f;
    private const float LongestFlash = 3;
    private const float PulseDuration = 1;

    [Part] private CanvasGroup _sides = null!;
    [Part] private Image _left = null!;
    [Part] private Image _right = null!;
    [Field] private Color _damageColor = new(1, 0, 0, 0.32f);

    /// <summary>
    /// The fade that runs now. Each new one is stored here, so that the next call can kill it
    /// before two fades compete for the same alpha.
    /// </summary>
    private Tween _animation;
    private HealthController? _health;

    public bool IsPlayingLoop { get; private set; }

    /// <summary>Whether the player is neither down nor dead. Clients hear of the last hit only after the fall.</summary>
    private bool IsUp => !_health!.IsDead();

    public void SetColor(Color color) => _left.Color = _right.Color = color;

    /// <summary>Starts from the present tint, so that quick hits hold it and it does not flicker.</summary>
    public void PlayAnim(bool isLoop, float duration)
    {
        IsPlayingLoop = isLoop;
        _animation.Kill();
        // The loop begins with Sink because the first Rise has just ended at full tint. A pulse
        // then takes 1 second down and 0.1 up, without end, while a flash sinks once.
        _animation = Rise().For(this).OnComplete(() => _animation = (isLoop ? Tween.Sequence().Append(Sink()).Append(Rise()).Loops(-1) : Sink()).For(this));

        Tween Rise() => _sides.TweenFade(1, FadeInDuration).Ease(Ease.OutSine);
        Tween Sink() => _sides.TweenFade(0, duration).Ease(Ease.InSine);
    }

    public void StopAnim()
    {
        IsPlayingLoop = false;
        _animation.Kill();
        _animation = _sides.TweenFade(0, FadeInDuration).Ease(Ease.InSine);
    }

    /// <summary>Shows the full tint without animation.</summary>
    public void PlayNoAnim()
    {
        _animation.Kill();
        _sides.Alpha = 1;
    }

    protected override void Start()
    {
        _sides.Alpha = 0;
        SetColor(_damageColor);
        MainPlayer?.AddStartHandler(FollowPlayer);
    }

    protected override void OnDestroy()
    {
        // Both the start handler and the health events are released, since either could otherwise
        // call this view after its destruction.
        MainPlayer?.RemoveStartHandler(FollowPlayer);
        Follow(null);
    }

    /// <summary>
    /// A main player who is not local gives null, which only detaches the view from the former
    /// health.
    /// </summary>
    private void FollowPlayer() => Follow(MainPlayer is { IsLocal: true } ? MainPlayer.Behaviour!.GetComponent<HealthController>() : null);

    private void Follow(HealthController? health)
    {
        // Detaching comes first, so that following the same health twice does not double its
        // handlers.
        if (_health.Exists())
        {
            _health.OnTookDamage -= FlashForDamage;
            _health.OnLowHealth -= Pulse;
            _health.OnNormalHealth -= Calm;
            _health.OnDied -= Fall;
            _health.OnGround -= Fall;
        }

        _health = health;
        if (!health.Exists())
            return;

        health.OnTookDamage += FlashForDamage;
        health.OnLowHealth += Pulse;
        health.OnNormalHealth += Calm;
        health.OnDied += Fall;
        health.OnGround += Fall;
    }

    private void FlashForDamage(int amount, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        // The flash lasts longer for harder hits and reaches its 3 seconds at half of the full
        // health. With a maximum of 100, a hit of 10 gives 10 / 50 * 3 = 0.6 seconds, and one of 5
        // gives 0.3, raised to 0.5.
        if (IsUp && !IsPlayingLoop)
            PlayAnim(isLoop: false, Math.Clamp(amount / (_health!.MaxHealth * 0.5f) * LongestFlash, ShortestFlash, LongestFlash));
    }

    private void Pulse()
    {
        if (IsUp && !IsPlayingLoop)
            PlayAnim(isLoop: true, PulseDuration);
    }

    private void Calm()
    {
        if (IsPlayingLoop)
            StopAnim();
    }

    private void Fall(SceneObject player, SceneObject? attacker, ChangeHealthOrigin origin) => StopAnim();
}
