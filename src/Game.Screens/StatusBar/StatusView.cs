using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;
using Engine.Ui;
using Game.Screens.Events;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Widgets;

namespace Game.Screens.StatusBar;

/// <summary>Lies over the topmost screen that has a wallet, and comes over all others while something flies to it.</summary>
public sealed partial class StatusView : CanvasView
{
    /// <summary>Scenes of ceremonies and whatever lies on the screen are further up.</summary>
    private const float StepAboveScreen = 0.25f;

    private const float SecondsToSlide = 0.4f;
    private const float SecondsToRead = 1;
    private const float WayOut = 160;

    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial Screen Screen { get; }

    private readonly Observable<WalletPanels> _shown = new(WalletPanels.Common);
    private readonly Dictionary<Type, WalletPanels?> _panelsOfScreens = [];

    [Part] private RectTransform _panels = null!;
    [Part] private CurrencyView _gold = null!;
    [Part] private CurrencyView _gems = null!;
    [Part] private CurrencyView _tickets = null!;
    [Part] private EventEnergyWidget _energy = null!;

    /// <summary>Follows content that still comes.</summary>
    [Part] public AssetBundleDownloadButton Downloads { get; private set; } = null!;

    private Vector2 _rest;
    private bool _isRaised;
    private float _secondsQuiet;

    /// <summary>How much of the way out of sight the wallet has gone.</summary>
    private float _out;

    /// <summary>What shows now.</summary>
    public WalletPanels Panels => _shown.Value;

    /// <summary>The screen that the bar belongs to is the one that the player sees.</summary>
    public bool IsOnTop => !_isRaised;

    private WalletPanels Earning =>
        (_gold.IsEarning ? WalletPanels.Gold : 0) | (_gems.IsEarning ? WalletPanels.Gems : 0)
            | (_tickets.IsEarning ? WalletPanels.ClanTickets : 0) | (_energy.Counter.IsEarning ? WalletPanels.Energy : 0);

    /// <inheritdoc cref="CurrencyView.Earn"/>
    /// <param name="from">Where it comes from, or nothing for where the player has tapped.</param>
    internal void Earn(Currency currency, int earned, Component? from, Action arrived)
    {
        var counter = currency.Panel switch
        {
            WalletPanels.Gold => _gold,
            WalletPanels.Gems => _gems,
            WalletPanels.ClanTickets => _tickets,
            WalletPanels.Energy => _energy.Counter,
            _ => Array.Find(GetComponentsInChildren<EventCurrencyWidget>(), shown => shown.Currency == currency.Name) is var shown && shown.Exists() ? shown.Counter : null,
        };

        // Only some pages count the currencies of events.
        if (counter.Exists())
            counter.Earn(FindOrigin(from), earned, arrived);
        else
            arrived();
    }

    protected override void Awake() => _rest = _panels.AnchoredPosition;

    protected override void OnEnable()
    {
        Wallet.Bar = this;
        Place();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (Wallet.Bar == this)
            Wallet.Bar = null;
    }

    protected override void LateUpdate() => Place();

    private void Place()
    {
        if (Menus.Root is not { } menus)
            return;

        ViewController top = menus;
        var (owner, panels) = ((ViewController?)null, WalletPanels.None);
        while (top.PresentedViewController is { } above)
        {
            top = above;
            if (FindPanels(above) is { } own)
                (owner, panels) = (own == 0 ? null : above, own);
        }

        // One page is on its way out and the next not there yet.
        if (top == menus)
            return;

        var earning = Earning;
        Slide(earning != 0, isOnTop: owner == top);
        _shown.Value = panels | earning;
        if (_isRaised || owner != null)
        {
            SetDepth((_isRaised ? top : owner!).View()!.GetDepth() + StepAboveScreen);
            Show();
        }
        else
            Hide();

        if (!_isRaised && owner?.View() is MenuView page)
            page.MakeRoom(FindWidth());

        // A gain brings the wallet also where there is none.
        if (owner != top && top.View() is MenuView bare)
            bare.MakeRoom(_isRaised ? FindWidth() : 0);
    }

    private WalletPanels? FindPanels(ViewController screen)
    {
        ref var panels = ref CollectionsMarshal.GetValueRefOrAddDefault(_panelsOfScreens, screen.GetType(), out var isKnown);
        return isKnown ? panels : panels = ShowsWalletAttribute.Find(screen.GetType());
    }

    /// <summary>How far the wallet reaches into the screen.</summary>
    private float FindWidth()
    {
        var start = _panels.Rect.Max.X;
        for (var i = 0; i < _panels.ChildCount; i++)
        {
            if (_panels.GetChild(i) is RectTransform { SceneObject.ActiveSelf: true } panel)
                start = MathF.Min(start, panel.LocalPosition.X + panel.Rect.X);
        }

        return _panels.Rect.Max.X - start - _rest.X;
    }

    /// <summary>Comes in from above when something covers the wallet that a gain flies to, and leaves again when everybody has read it.</summary>
    private void Slide(bool isEarning, bool isOnTop)
    {
        var delta = Runtime.Current.Time.UnscaledDelta;
        _secondsQuiet = isEarning ? 0 : _secondsQuiet + delta;
        if (isOnTop)
            _isRaised = false;
        else if (isEarning && !_isRaised)
            (_isRaised, _out) = (true, 1);

        var leaves = _isRaised && _secondsQuiet > SecondsToRead;
        _out = Math.Clamp(_out + (leaves ? delta : -delta) / SecondsToSlide, 0, 1);
        if (leaves && _out == 1)
            (_isRaised, _out) = (false, 0);

        _panels.AnchoredPosition = _rest + new Vector2(0, WayOut * Easing.Evaluate(Ease.InCubic, _out));
    }

    private Vector3 FindOrigin(Component? from)
    {
        var place = from.Exists() && from.Transform is RectTransform element
            ? CanvasPoints.ToScreen(element, element.TransformPoint(new Vector3(element.Rect.Center, 0)))
            : Events.LastPress ?? Screen.Size / 2;
        return CanvasPoints.TryFindLocal(RectTransform, place, out var point) ? RectTransform.TransformPoint(new Vector3(point, 0)) : Transform.Position;
    }
}
