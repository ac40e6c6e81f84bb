using Engine.Ui;
using Game.Metagame.Events;
using Game.Platform.Clock;
using Game.Screens.Navigation;

namespace Game.Screens.Promotion;

/// <summary>What a card of the carousel at home is about.</summary>
public interface IPromotion : ICarouselItem
{
    /// <summary>There is something to promote now.</summary>
    bool IsOn { get; }

    /// <summary>Tells more of it, as the player has tapped the card.</summary>
    void Open()
    {
    }
}

/// <summary>Marks what has a card in the carousel at home, which needs an element of="its class".</summary>
/// <param name="place">Lower ones come first.</param>
public sealed class PromotionAttribute(int place) : ClassAttribute<IPromotion>
{
    public int Place => place;
}

/// <summary>The carousel at home, which is there only while it has something to show.</summary>
public sealed partial class PromotionsView : UiBehaviour
{
    [Dependency] private partial Menus Menus { get; }

    private readonly IPromotion[] _all = [.. Classes.With<PromotionAttribute>().OrderBy(static one => one.Place).Select(static one => one.Create())];

    private readonly Dictionary<IPromotion, Derived<bool>> _on;

    public PromotionsView() => _on = _all.ToDictionary(static one => one, static one => new Derived<bool>(() => one.IsOn));

    [Bind] public IReadOnlyList<IPromotion> Cards => [.. _all.Where(one => _on[one].Value)];
    [Bind] public bool HasCards => Cards.Count > 0;

    /// <summary>What one can buy or read there would keep the player from the match for which he is ready.</summary>
    [Handler]
    private void Open(IPromotion promotion)
    {
        if (Menus.MayLeave())
            promotion.Open();
    }
}

/// <summary>An event in which crates are collected, and how far the player is.</summary>
[Promotion(60)]
public sealed partial class CrateEventPromotion : IPromotion
{
    [Dependency] private partial MetagamePlayerCrateEventsCache Crates { get; }

    public float TimeToDisplayAutomatically => 6;
    public float TimeToDisplayWhenSelected => 6;
    public bool IsOn => Crates.ActiveEvent != null;

    [Bind] public int Collected => Crates.GetTotalPlayerProgress().Collected;
    [Bind] public int Required => Crates.GetTotalPlayerProgress().Required;
    [Bind] public DateTime Ends => DateTimeExtensions.FromEpoch((long)(Crates.ActiveEvent?.EndsAt ?? 0));
}
