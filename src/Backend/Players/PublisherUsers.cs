using System.Security.Cryptography;
using System.Text;

namespace Backend.Players;

/// <summary>Derives the account tokens of a publisher's users from their ids, so that they reach the same account on every device.</summary>
/// <param name="accounts">The publisher's login service.</param>
/// <param name="key">The secret from which tokens are derived. If it is lost, players
/// reach their accounts only from devices where they have played before.</param>
public sealed class PublisherUsers(IPublisherAccounts accounts, byte[] key)
{
    public IPublisherAccounts Accounts => accounts;

    /// <summary>The token of the user's account, which may not exist yet.</summary>
    public string GetAccountToken(string userId) => Sign("account", userId);

    /// <summary>The token that replaces the publisher's check at later logins.</summary>
    public string GetUserToken(string userId) => Sign("user", userId);

    public bool IsGenuine(string userId, string userToken) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(userToken), Encoding.UTF8.GetBytes(GetUserToken(userId)));

    private string Sign(string purpose, string userId) => Convert.ToHexString(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes($"{purpose} {userId}")));
}
