using Engine.Ui;
using Game.Account.Players;
using Game.Metagame;
using Game.Platform.Preferences;

namespace Game.Screens.Friends;

/// <summary>Sends a friend request, and then shows that it was sent: <c>&lt;AddFriendIconButton playerId="{Id}" isBot="{IsBot}"/&gt;</c>.</summary>
/// <remarks>Hidden where no request can be sent.</remarks>
public sealed partial class AddFriendIconButton : UiBehaviour
{
    [Dependency] private static partial FriendsApiService Service { get; }

    private const float SecondsToRead = 5;

    private Routine _explanation;

    [Bind] public partial string PlayerId { get; set; } = "";

    /// <summary>Whether the other player is a bot. Bots get the same button as people, but the request is not sent.</summary>
    [Bind] public partial bool IsBot { get; set; }

    [Bind] public partial bool WasAsked { get; private set; }

    /// <summary>Whether to show the button. Guests without an account cannot have friends.</summary>
    [Bind] public bool CanAsk => PlayerId.Length > 0 && Runtime.Current.Find<MetagameCacheCollection>() != null && (WasAsked || Service.CanAsk(PlayerId));

    /// <summary>Whether to show a text beside the button, until the player has used one for the first time. Not beside bots.</summary>
    [Bind] public partial bool Explains { get; set; }

    [Bind] public bool IsNews => Explains && !IsBot && CanAsk && !PlayerPreferences.HasAddFriendButtonBeenClicked();

    partial void OnPlayerIdChanged()
    {
        WasAsked = false;
        ExplainForAWhile();
    }

    partial void OnExplainsChanged() => ExplainForAWhile();

    /// <summary>Shows the text for a limited time, because it covers what is behind it.</summary>
    private void ExplainForAWhile()
    {
        if (IsNews && !_explanation.IsRunning)
            _explanation = CallLater(SecondsToRead, () => Explains = false);
    }

    /// <summary>Sends the request. The button may show another player by the time of the answer.</summary>
    private async Task Send(string playerId)
    {
        if ((IsBot || await Service.CreateFriendRequest(PlayerIds.DisplayablePlayerId(playerId))) && playerId == PlayerId)
            WasAsked = true;
    }

    [Handler]
    private void Ask()
    {
        PlayerPreferences.SetHasAddFriendButtonBeenClicked();
        Send(PlayerId).Forget();
    }
}
