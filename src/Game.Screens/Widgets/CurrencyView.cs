using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Platform.Tweens;

namespace Game.Screens.Widgets;

/// <summary>Counts what a player has of a currency, and takes in what he earns: <c>&lt;CurrencyView icon="@gem" amount="{Gems}"/&gt;</c>.</summary>
public sealed partial class CurrencyView : UiBehaviour
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private readonly List<CurrenciesToTargetAnimator> _flights = [];

    [Part] private Image _icon = null!;
    [Part] private Text _label = null!;
    [Part] private UITween_Add_Currency_Formated _count = null!;

    [Bind] public partial int Amount { get; set; }
    [Bind] public partial Sprite? Icon { get; set; }

    /// <summary>Whether icons are on their way; the label follows them and not the amount.</summary>
    public bool IsEarning => _flights.Count > 0;

    /// <summary>Lets icons fly here and counts up when the first one arrives.</summary>
    /// <param name="origin">Where the reward was shown, in the world.</param>
    /// <param name="ended">Called after the last icon.</param>
    public void Earn(Vector3 origin, int from, int to, Action? ended = null)
    {
        from = Math.Max(from, 0);
        if (from == to)
            return;

        _label.Value = CurrencyTexts.FormatCurrencyValues(from);
        var flight = Assets.Load<CurrenciesToTargetAnimator>()!.SceneObject.Instantiate(GetComponentInParent<Canvas>()!.SceneObject).GetComponent<CurrenciesToTargetAnimator>()!;
        _flights.Add(flight);
        flight.Transform.Position = origin;
        flight.Setup(
            Icon!, _icon.RectTransform, () => Math.Abs(to - from),
            onFirstHit: () => CountUp(from, to),
            onHit: () => SoundsManager.Play(SoundType.ButtonCommon, SceneObject),
            onLastHit: () =>
            {
                _flights.Remove(flight);
                OnAmountChanged();
                flight.SceneObject.Destroy();
                ended?.Invoke();
            });
        flight.Play();
    }

    /// <summary>Ends everything that is on its way; the label shows what there is.</summary>
    public void KillCurrencyAnimations()
    {
        foreach (var flight in _flights)
        {
            if (flight.Exists())
                flight.SceneObject.Destroy();
        }

        _flights.Clear();
        _count.Stop();
        OnAmountChanged();
    }

    protected override void OnDisable() => KillCurrencyAnimations();

    protected override void Awake()
    {
        _count.OnStopEvent.Add(OnAmountChanged);
        OnAmountChanged();
    }

    private void CountUp(int from, int to)
    {
        _count.From = from;
        _count.PlayTo(to);
    }

    partial void OnAmountChanged()
    {
        if (!IsEarning && !_count.IsPlaying)
            _label.Value = CurrencyTexts.FormatCurrencyValues(Amount);
    }
}
