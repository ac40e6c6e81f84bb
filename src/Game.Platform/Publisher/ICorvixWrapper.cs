namespace Game.Platform.Publisher;

/// <summary>The publisher's accounts. A program that has them puts them into its runtime; in all others players are guests.</summary>
/// <remarks>Operations that cannot be carried out fail with a <see cref="PublisherException"/>.</remarks>
public interface ICorvixWrapper
{
    /// <summary>The shop or page that this program came from.</summary>
    string SdkChannel { get; }

    string SubSdkChannel { get; }

    /// <summary>Which way of asking for help belongs to the channel; 0 when there is none.</summary>
    int SupportChannel { get; }

    /// <summary>Players have accounts there, and begin each login themselves; else they are guests, whom nobody knows elsewhere.</summary>
    bool HasAccounts => true;

    Task Init();

    /// <summary>Lets the player log in, by whatever the publisher shows for it. He may ask again before he has an answer.</summary>
    Task<CorvixLoginResult> Login();

    /// <summary>Whether the player is still logged in; none when the publisher cannot tell.</summary>
    bool? IsLogined() => null;

    /// <summary>Forgets who is logged in, so that somebody else can.</summary>
    Task SwitchAccount();

    /// <summary>Tells the publisher who plays, and how he gets on.</summary>
    void SubmitRoleInfo(CorvixRoleInfo role);
}

/// <summary>How an attempt to log in has ended.</summary>
public enum StatusCode
{
    LoginSuccess = 11,
    LoginFail = 12,
    LoginCancel = 13,
}

/// <param name="Token">Proves to the game's server that he is the player; empty unless he has logged in.</param>
public sealed record CorvixLoginResult(string UserId, string Token, StatusCode Code)
{
    public bool Success => Code == StatusCode.LoginSuccess && UserId.Length > 0 && Token.Length > 0;

    /// <summary>Without the token, so that it stands in no log.</summary>
    public override string ToString() => $"{UserId} {Code}";
}

/// <summary>A player at one of the moments that publishers want to hear of.</summary>
/// <param name="Type">"createRole", "enterServer", "levelUp" or "exitServer".</param>
public sealed record CorvixRoleInfo(string RoleId, string RoleName, int RoleLevel, int RoleCreationTime, int ServerId, string ServerName, string Type);

/// <summary>The publisher could not do what it was asked for.</summary>
public sealed class PublisherException(string message) : Exception(message);
