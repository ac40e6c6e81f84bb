using Engine.Ui;

namespace Game.Screens.Shop;

/// <summary>The sidebar's button for a section of the shop: <c>&lt;ShopSidebarButton tab="{this}" onClick="Choose"/&gt;</c>.</summary>
public sealed partial class ShopSidebarButton : Button
{
    [Bind] public partial ShopTab? Tab { get; set; }

    [Bind] public bool IsSelected => Tab?.IsSelected == true;
    [Bind] public string Icon => Tab?.Icon ?? "";
    [Bind] public string Label => Tab == null ? "" : Localize(Tab.Key);
    [Bind] public string News => Tab?.News ?? "";
}

/// <summary>A badge with a discount: <c>&lt;DiscountBadgeView above="50%" below="OFF"/&gt;</c>.</summary>
public sealed partial class DiscountBadgeView : UiBehaviour
{
    [Bind] public partial string Above { get; set; } = "";
    [Bind] public partial string Below { get; set; } = "";
}

/// <summary>Blocks touches while a request is pending: <c>&lt;WaitingView active="{IsPaying}"/&gt;</c>.</summary>
public sealed partial class WaitingView : UiBehaviour
{
    /// <summary>Seconds until the waiting sign shows, so that short requests show none.</summary>
    [Field] private float _delay = 0.05f;

    [Part] private SceneObject _sign = null!;

    private float _seconds;

    protected override void OnEnable()
    {
        _seconds = 0;
        _sign.SetActive(false);
    }

    protected override void Update()
    {
        _seconds += Runtime.Current.Time.UnscaledDelta;
        if (_seconds > _delay && !_sign.ActiveSelf)
            _sign.SetActive(true);
    }
}
