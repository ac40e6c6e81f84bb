namespace Game.Platform.Publisher;

/// <summary>The publisher's accounts. A program that supports them registers them in its runtime; in all others, players are guests.</summary>
/// <remarks>Operations that fail throw a <see cref="PublisherException"/>.</remarks>
public interface ICorvixWrapper
{
    /// <summary>The shop or page from which this program was installed.</summary>
    string SdkChannel { get; }

    string SubSdkChannel { get; }

    /// <summary>The number of the channel's way to contact support; 0 if there is none.</summary>
    int SupportChannel { get; }

    /// <summary>Whether players have accounts with the publisher, and start each login themselves. Otherwise they are guests.</summary>
    bool HasAccounts => true;

    Task Init();

    /// <summary>Lets the player log in with the publisher's own dialogs. It may be called again before the first call has ended.</summary>
    Task<CorvixLoginResult> Login();

    /// <summary>Whether the player is still logged in; none if the publisher does not know.</summary>
    bool? IsLogined() => null;

    /// <summary>Logs the player out, so that another account can log in.</summary>
    Task SwitchAccount();

    /// <summary>Reports the player and the progress to the publisher.</summary>
    void SubmitRoleInfo(CorvixRoleInfo role);
}

/// <summary>The result of a login.</summary>
public enum StatusCode
{
    LoginSuccess = 11,
    LoginFail = 12,
    LoginCancel = 13,
}

/// <param name="Token">Proves the player's identity to the game's server; empty without a login.</param>
public sealed record CorvixLoginResult(string UserId, string Token, StatusCode Code)
{
    public bool Success => Code == StatusCode.LoginSuccess && UserId.Length > 0 && Token.Length > 0;

    /// <summary>Leaves the token out, so that it never appears in a log.</summary>
    public override string ToString() => $"{UserId} {Code}";
}

/// <summary>The data of a player that publishers receive at certain moments.</summary>
/// <param name="Type">"createRole", "enterServer", "levelUp" or "exitServer".</param>
public sealed record CorvixRoleInfo(string RoleId, string RoleName, int RoleLevel, int RoleCreationTime, int ServerId, string ServerName, string Type);

/// <summary>The publisher could not carry out an operation.</summary>
public sealed class PublisherException(string message) : Exception(message);
