using Engine.Ui;
using Game.Metagame.Events;
using Game.Platform.Clock;
using Game.Screens.Navigation;

namespace Game.Screens.Promotion;

/// <summary>A promotion with a card in the carousel at home.</summary>
public interface IPromotion : ICarouselItem
{
    /// <summary>Whether the promotion runs now.</summary>
    bool IsOn { get; }

    /// <summary>Opens the details. Runs when the player taps the card.</summary>
    void Open()
    {
    }
}

/// <summary>Marks a promotion for the carousel at home, whose template needs an element with the class's name in <c>of</c>.</summary>
/// <param name="place">The position in the carousel, lowest first.</param>
public sealed class PromotionAttribute(int place) : ClassAttribute<IPromotion>
{
    public int Place => place;
}

/// <summary>The carousel at home. It is hidden while no promotion runs.</summary>
public sealed partial class PromotionsView : UiBehaviour
{
    [Dependency] private partial Menus Menus { get; }

    private readonly IPromotion[] _all = [.. Classes.With<PromotionAttribute>().OrderBy(static one => one.Place).Select(static one => one.Create())];

    private readonly Dictionary<IPromotion, Derived<bool>> _on;

    public PromotionsView() => _on = _all.ToDictionary(static one => one, static one => new Derived<bool>(() => one.IsOn));

    [Bind] public IReadOnlyList<IPromotion> Cards => [.. _all.Where(one => _on[one].Value)];
    [Bind] public bool HasCards => Cards.Count > 0;

    /// <summary>Opens the details, but not for a player who is ready for a match: the details would keep the player from it.</summary>
    [Handler]
    private void Open(IPromotion promotion)
    {
        if (Menus.MayLeave())
            promotion.Open();
    }
}

/// <summary>Promotes an event in which players collect crates, with the player's progress.</summary>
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
