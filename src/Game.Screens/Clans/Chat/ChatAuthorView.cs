using Engine.Ui;
using Game.Screens.Players;

namespace Game.Screens.Clans.Chat;

/// <summary>
/// The author and the time of a message. A tap on the name opens the author's
/// profile: <c>&lt;ChatAuthorView author="{Author}" time="{Time}"/&gt;</c>.
/// </summary>
public sealed partial class ChatAuthorView : UiBehaviour
{
    [Dependency] private static partial Screens Screens { get; }

    [Bind] public partial ChatAuthor? Author { get; set; }
    [Bind] public partial string Time { get; set; } = "";

    [Handler]
    private void MeetAuthor()
    {
        if (Author is { PublicId.Length: > 0 } author)
            Screens.Open<PlayerProfileViewController>(author.PublicId).Forget();
    }
}
