namespace Backend.Players;

/// <summary>The publisher's login service. A program that has one registers it in its runtime; without it, players are guests.</summary>
public interface IPublisherAccounts
{
    /// <summary>Asks the publisher whether this user has just logged in there.</summary>
    /// <param name="token">The token that the client got from the publisher.</param>
    /// <param name="channel">The shop or page from which the client was installed.</param>
    /// <remarks>Called on any thread. An exception means that the publisher could not be asked.</remarks>
    Task<bool> HasLoggedIn(string userId, string token, string channel);
}
