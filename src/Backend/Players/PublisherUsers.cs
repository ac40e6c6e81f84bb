using System.Security.Cryptography;
using System.Text;

namespace Backend.Players;

/// <summary>Makes what opens the accounts of a publisher's users, so that they find them again on every machine.</summary>
/// <param name="accounts">Knows who they are.</param>
/// <param name="key">Nobody else may have it. With another one, players find their accounts only where they have played already.</param>
public sealed class PublisherUsers(IPublisherAccounts accounts, byte[] key)
{
    public IPublisherAccounts Accounts => accounts;

    /// <summary>The token of the account that is his, or will be.</summary>
    public string GetAccountToken(string userId) => Sign("account", userId);

    /// <summary>Proves at later logins that the publisher has let him in.</summary>
    public string GetUserToken(string userId) => Sign("user", userId);

    public bool IsGenuine(string userId, string userToken) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(userToken), Encoding.UTF8.GetBytes(GetUserToken(userId)));

    private string Sign(string purpose, string userId) => Convert.ToHexString(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes($"{purpose} {userId}")));
}
