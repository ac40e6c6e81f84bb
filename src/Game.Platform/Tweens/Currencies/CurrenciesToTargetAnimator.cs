using Engine.Particles;
using Engine.Ui;

namespace Game.Platform.Tweens;

/// <summary>Lets icons fly to a counter, more of them for a larger amount, and calls back when they arrive.</summary>
public sealed partial class CurrenciesToTargetAnimator : UiBehaviour
{
    private const int DeltaLowUpperBound = 10;
    private const int DeltaMiddleUpperBound = 250;
    private const int DeltaHighUpperBound = 2500;
    private const int LowIntensityBurst = 3;
    private const int MiddleIntensityBurst = 5;
    private const int HighIntensityBurst = 8;

    private UITween_CurrenciesToTarget? _effect;
    private Func<int>? _getCurrencyAmount;
    private Action? _onFirstHit;
    private Action? _onHit;
    private Action? _onLastHit;

    public UITween_CurrenciesToTarget Effect => _effect.Exists() ? _effect : _effect = GetComponent<UITween_CurrenciesToTarget>()!;

    /// <summary>Whether the effect has an icon and a target.</summary>
    public bool IsValid => Effect.Sprite.Exists() && Effect.Target.Exists();

    public void Setup(Sprite icon, RectTransform target, Func<int> getCurrencyAmount, Action? onFirstHit = null, Action? onHit = null, Action? onLastHit = null)
    {
        (Effect.Sprite, Effect.Target) = (icon, target);
        Setup(getCurrencyAmount, onFirstHit, onHit, onLastHit);
    }

    public void Setup(Func<int> getCurrencyAmount, Action? onFirstHit = null, Action? onHit = null, Action? onLastHit = null) =>
        (_getCurrencyAmount, _onFirstHit, _onHit, _onLastHit) = (getCurrencyAmount, onFirstHit, onHit, onLastHit);

    public void SetOrigin(Component origin) => Transform.Position = origin.Transform.Position;

    public void SetTarget(RectTransform target) => Effect.Target = target;

    public void Play()
    {
        if (_getCurrencyAmount != null && Effect.Bursts.Count > 0)
            Effect.Bursts[0] = Size(Effect.Bursts[0], _getCurrencyAmount());

        if (Effect.IsActiveAndEnabled)
            Effect.Play();
        else
            Effect.PlayOnAwake = true;
    }

    /// <summary>
    /// Sets the number of icons in a burst by the amount. For up to 10, the last icon comes from another burst, if the effect has one.
    /// </summary>
    public static Burst Size(Burst burst, int amount) => amount switch
    {
        <= DeltaLowUpperBound => burst with { Count = 1, RepeatCount = amount - 1 },
        <= DeltaMiddleUpperBound => burst with { Count = new MinMaxCurve(0, 2), RepeatCount = LowIntensityBurst },
        <= DeltaHighUpperBound => burst with { Count = new MinMaxCurve(0, 2), RepeatCount = MiddleIntensityBurst },
        _ => burst with { Count = new MinMaxCurve(0, 2), RepeatCount = HighIntensityBurst },
    };

    protected override void Awake()
    {
        Effect.OnFirstHit.Add(() => _onFirstHit?.Invoke());
        Effect.OnHit.Add(() => _onHit?.Invoke());
        Effect.OnLastHit.Add(() => _onLastHit?.Invoke());
    }

    protected override void OnDestroy() => (_onFirstHit, _onHit, _onLastHit) = (null, null, null);
}
