/*
 * Takes a friend's code, checks it locally and sends a friend request. Malformed codes and the
 * player's own code end in a warning without a request, and the popup closes only after a
 * successful one.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Players;
using Game.Metagame.Players;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Friends;

/// <summary>Lets a player enter the code of a friend, and closes when the friend request was sent.</summary>
[Screen]
public sealed partial class EnterFriendCodeViewController : PopupController<EnterFriendCodePopup>
{
    [Dependency] private partial FriendsApiService Friends { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>The text in the field.</summary>
    [Bind] public partial string Code { get; set; } = "";

    [Bind] public partial bool IsAsking { get; private set; }

    /// <summary>
    /// The comparison with the player's own code is exact, so capitals are removed first.
    /// </summary>
    [Handler] private void Ask() => Send(Code.ToLowerInvariant()).Forget();

    private async Task Send(string code)
    {
        // A second tap during a request is ignored.
        if (IsAsking)
            return;

        if (!PlayerIds.IsValidDisplayablePlayerID(code))
        {
            Wireframe.ShowMessage("error_player_not_found", ToastMessageType.Warning);
            return;
        }

        if (code == PlayerIds.DisplayablePlayerId(Player.PublicId))
        {
            Wireframe.ShowMessage("error_inviting_friend", ToastMessageType.Warning);
            return;
        }

        IsAsking = true;
        try
        {
            // The popup may be gone by the time of the answer. After a refusal it stays open with
            // the code still in it.
            if (await Friends.CreateFriendRequest(code) && ViewInstance.Exists())
                Close();
        }
        finally
        {
            IsAsking = false;
        }
    }

    [Sample] private static void Sample(PlayerAccount account) => FriendSamples.Furnish(account);
}
