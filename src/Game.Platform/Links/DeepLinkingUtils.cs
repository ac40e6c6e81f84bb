using System.Web;

namespace Game.Platform.Links;

/// <summary>Stores the content of a link that the player has opened outside of the game, until the game can follow it.</summary>
/// <remarks>Anybody can write such links. They can therefore only name a player to befriend, or a team to join.</remarks>
public sealed class DeepLinkingUtils
{
    private const string FriendKey = "f";
    private const string TeamKey = "m";

    private string _friend = "";
    private string _team = "";

    /// <summary>Raised when a new link has arrived.</summary>
    public event Action? InfoChanged;

    public bool HasFriendRequest => _friend.Length > 0;
    public bool HasMatchRequest => _team.Length > 0;

    /// <summary>Accepts a link such as "thicket://join?m=ABC". It replaces the previous one.</summary>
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

    /// <summary>Takes the code of the player to befriend; empty if there is none.</summary>
    public string ConsumeFriendRequest() => Consume(ref _friend);

    /// <summary>Takes the code of the team to join; empty if there is none.</summary>
    public string ConsumeMatchRequest() => Consume(ref _team);

    private static string Consume(ref string code)
    {
        var consumed = code;
        code = "";
        return consumed;
    }
}
