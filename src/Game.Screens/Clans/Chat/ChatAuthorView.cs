using Engine.Ui;
using Game.Screens.Players;

namespace Game.Screens.Clans.Chat;

/// <summary>Who has said something, and when; a tap on the name leads to his profile: <c>&lt;ChatAuthorView author="{Author}" time="{Time}"/&gt;</c>.</summary>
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
