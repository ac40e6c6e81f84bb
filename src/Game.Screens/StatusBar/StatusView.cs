using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;
using Engine.Ui;
using Game.Screens.Events;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Widgets;

namespace Game.Screens.StatusBar;

/// <summary>The bar over the topmost screen with a wallet. It moves above all other screens while a reward flies to it.</summary>
public sealed partial class StatusView : CanvasView
{
    /// <summary>Camera depth above the bar's screen. Ceremonies and screens that open on it lie higher.</summary>
    private const float StepAboveScreen = 0.25f;

    private const float SecondsToSlide = 0.4f;
    private const float SecondsToRead = 1;
    private const float HeightOfWayOut = 160;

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

    /// <summary>Shows the progress of the assets' download.</summary>
    [Part] public AssetBundleDownloadButton Downloads { get; private set; } = null!;

    private Vector2 _rest;
    private bool _isRaised;
    private float _secondsQuiet;

    /// <summary>Share of the way by which the wallet has moved out of sight, from 0 to 1.</summary>
    private float _out;

    /// <summary>The panels that show now.</summary>
    public WalletPanels Panels => _shown.Value;

    /// <summary>Whether the bar's own screen is the topmost one.</summary>
    public bool IsOnTop => !_isRaised;

    private WalletPanels Earning =>
        (_gold.IsEarning ? WalletPanels.Gold : 0) | (_gems.IsEarning ? WalletPanels.Gems : 0)
            | (_tickets.IsEarning ? WalletPanels.ClanTickets : 0) | (_energy.Counter.IsEarning ? WalletPanels.Energy : 0);

    /// <inheritdoc cref="CurrencyView.Earn"/>
    /// <param name="from">Where the flight starts; null for the player's last tap.</param>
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

        // Event currencies have no counter on some pages.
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

        // Pages are changing: the old one has closed, and the new one does not show yet.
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

        if (owner?.View() is CanvasView covered)
            covered.CoveredHeight = (_panels.Size.Y - _rest.Y) / RectTransform.Size.Y;

        if (!_isRaised && owner?.View() is MenuView page)
            page.MakeRoom(FindWidth());

        // A flying reward brings the wallet to screens that have none, whose title then needs to make room.
        if (owner != top && top.View() is MenuView bare)
            bare.MakeRoom(_isRaised ? FindWidth() : 0);
    }

    private WalletPanels? FindPanels(ViewController screen)
    {
        ref var panels = ref CollectionsMarshal.GetValueRefOrAddDefault(_panelsOfScreens, screen.GetType(), out var isKnown);
        return isKnown ? panels : panels = ShowsWalletAttribute.Find(screen.GetType());
    }

    /// <summary>The width that the wallet covers from the right edge, in design units.</summary>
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

    /// <summary>
    /// Moves the wallet in from above when another screen covers it while a reward flies there, and out again after the player had time to read it.
    /// </summary>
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

        _panels.AnchoredPosition = _rest + new Vector2(0, HeightOfWayOut * Easing.Evaluate(Ease.InCubic, _out));
    }

    private Vector3 FindOrigin(Component? from)
    {
        var place = from.Exists() && from.Transform is RectTransform element
            ? CanvasPoints.ToScreen(element, element.TransformPoint(new Vector3(element.Rect.Center, 0)))
            : Events.LastPress ?? Screen.Size / 2;
        return CanvasPoints.TryFindLocal(RectTransform, place, out var point) ? RectTransform.TransformPoint(new Vector3(point, 0)) : Transform.Position;
    }
}
