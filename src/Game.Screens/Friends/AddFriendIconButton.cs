using Engine.Ui;
using Game.Account.Players;
using Game.Metagame;
using Game.Platform.Preferences;

namespace Game.Screens.Friends;

/// <summary>Lets the player ask somebody to be his friend, and shows then that he has: <c>&lt;AddFriendIconButton playerId="{Id}" isBot="{IsBot}"/&gt;</c>.</summary>
/// <remarks>It is away where nobody can be asked.</remarks>
public sealed partial class AddFriendIconButton : UiBehaviour
{
    [Dependency] private static partial FriendsApiService Service { get; }

    private const float SecondsToRead = 5;

    private Routine _explanation;

    [Bind] public partial string PlayerId { get; set; } = "";

    /// <summary>Bots are glad of friends, but do not answer.</summary>
    [Bind] public partial bool IsBot { get; set; }

    [Bind] public partial bool WasAsked { get; private set; }

    /// <summary>A guest knows nobody.</summary>
    [Bind] public bool CanAsk => PlayerId.Length > 0 && Runtime.Current.Find<MetagameCacheCollection>() != null && (WasAsked || Service.CanAsk(PlayerId));

    /// <summary>It says what it is for until the player has used one, beside people who can answer.</summary>
    [Bind] public partial bool Explains { get; set; }

    [Bind] public bool IsNews => Explains && !IsBot && CanAsk && !PlayerPreferences.HasAddFriendButtonBeenClicked();

    partial void OnPlayerIdChanged()
    {
        WasAsked = false;
        ExplainForAWhile();
    }

    partial void OnExplainsChanged() => ExplainForAWhile();

    /// <summary>What it says covers what is behind it.</summary>
    private void ExplainForAWhile()
    {
        if (IsNews && !_explanation.IsRunning)
            _explanation = CallLater(SecondsToRead, () => Explains = false);
    }

    /// <summary>Meanwhile the player may have turned to somebody else.</summary>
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
