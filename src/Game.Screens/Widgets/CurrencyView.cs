using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Platform.Tweens;

namespace Game.Screens.Widgets;

/// <summary>Shows the amount of a currency, and lets gains fly to it: <c>&lt;CurrencyView icon="@gem" amount="{Gems}"/&gt;</c>.</summary>
public sealed partial class CurrencyView : UiBehaviour
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private readonly List<Flight> _flights = [];
    private int _shown;

    [Part] private Image _icon = null!;
    [Part] private Text _label = null!;
    [Part] private UITween_Add_Currency_Formated _count = null!;

    [Bind] public partial int Amount { get; set; }
    [Bind] public partial Sprite? Icon { get; set; }

    /// <summary>The sound of each arriving icon.</summary>
    [Field] private SoundType _sound = SoundType.CoinTweenParticle;

    /// <summary>Whether icons are flying here, or the number is still counting up.</summary>
    public bool IsEarning => _flights.Count > 0 || _count.IsPlaying;

    /// <summary>Lets icons fly here.</summary>
    /// <param name="origin">The start of the flight, in world coordinates.</param>
    /// <param name="earned">The gain, which decides on the number of icons.</param>
    /// <param name="arrived">Called once, with the first icon or when the view is destroyed before. After it, the amount has to contain the gain.</param>
    public void Earn(Vector3 origin, int earned, Action arrived)
    {
        var icons = Assets.Load<CurrenciesToTargetAnimator>()!.SceneObject.Instantiate(GetComponentInParent<Canvas>(includeInactive: true)!.SceneObject).GetComponent<CurrenciesToTargetAnimator>()!;
        var flight = new Flight(icons, arrived);
        _flights.Add(flight);
        icons.Transform.Position = origin;
        icons.Setup(
            Icon!, _icon.RectTransform, () => earned,
            onFirstHit: flight.Arrive,
            onHit: () => SoundsManager.Play(_sound, SceneObject),
            onLastHit: () =>
            {
                _flights.Remove(flight);
                flight.End();
            });
        icons.Play();
    }

    /// <summary>Ends all animations and shows the present amount.</summary>
    public void KillCurrencyAnimations()
    {
        var flights = _flights.ToArray();
        _flights.Clear();
        foreach (var flight in flights)
            flight.End();

        Show();
    }

    protected override void OnDisable() => KillCurrencyAnimations();

    protected override void Awake() => Show();

    private void Show()
    {
        _count.Stop();
        _shown = Amount;
        _label.Value = CurrencyTexts.FormatCurrencyValues(Amount);
    }

    partial void OnAmountChanged()
    {
        // Payments show at once, and only gains are animated.
        if (!IsEarning || Amount < _shown)
        {
            Show();
            return;
        }

        _count.From = _count.IsPlaying ? _count.Value : _shown;
        _shown = Amount;
        _count.PlayTo(Amount);
    }

    /// <summary>A gain whose icons are flying here.</summary>
    private sealed class Flight(CurrenciesToTargetAnimator icons, Action arrived)
    {
        private bool _hasArrived;

        public void Arrive()
        {
            if (_hasArrived)
                return;

            _hasArrived = true;
            arrived();
        }

        public void End()
        {
            Arrive();
            if (icons.Exists())
                icons.SceneObject.Destroy();
        }
    }
}
