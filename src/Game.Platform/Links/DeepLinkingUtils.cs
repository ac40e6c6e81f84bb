using System.Web;

namespace Game.Platform.Links;

/// <summary>Keeps what a link says that the player has opened outside of the game, until the game can follow it.</summary>
/// <remarks>Anybody can write such a link, so it only ever names whom to befriend, or whose team to join.</remarks>
public sealed class DeepLinkingUtils
{
    private const string FriendKey = "f";
    private const string TeamKey = "m";

    private string _friend = "";
    private string _team = "";

    /// <summary>There is something else to follow.</summary>
    public event Action? InfoChanged;

    public bool HasFriendRequest => _friend.Length > 0;
    public bool HasMatchRequest => _team.Length > 0;

    /// <summary>Takes a link such as "thicket://join?m=ABC". It takes the place of the one before.</summary>
    public void Activate(string link)
    {
        if (!Uri.TryCreate(link, UriKind.Absolute, out var address))
            return;

        var query = HttpUtility.ParseQueryString(address.Query);
        var (friend, team) = (query[FriendKey] ?? "", query[TeamKey] ?? "");
        if ((friend, team) == (_friend, _team))
            return;

        (_friend, _team) = (friend, team);
        InfoChanged?.Invoke();
    }

    /// <summary>The code of the player whom the player wants as a friend; empty when there is none.</summary>
    public string ConsumeFriendRequest() => Consume(ref _friend);

    /// <summary>The code of the team that the player wants to join; empty when there is none.</summary>
    public string ConsumeMatchRequest() => Consume(ref _team);

    private static string Consume(ref string code)
    {
        var consumed = code;
        code = "";
        return consumed;
    }
}
