using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>A player's name above that of the clan. Subscribers' names are golden.</summary>
public sealed partial class PlayerNameView : UiBehaviour
{
    [Field] private TextLook? _plainLook;
    [Field] private TextLook? _goldenLook;

    [Bind] public partial string PlayerName { get; set; } = "";

    /// <summary>Empty for players without a clan, and where it is not shown.</summary>
    [Bind] public partial string ClanName { get; set; } = "";

    [Bind] public partial bool IsSubscriber { get; set; }

    [Bind] public TextLook? Look => IsSubscriber ? _goldenLook : _plainLook;

    public void SetName(string playerName, string clanName, bool isSubscriber, bool hasClan) =>
        (PlayerName, ClanName, IsSubscriber) = (playerName, hasClan ? clanName : "", isSubscriber);

    public void SetName(string playerName, bool isSubscriber) => SetName(playerName, "", isSubscriber, hasClan: false);
}
