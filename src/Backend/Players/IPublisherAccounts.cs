namespace Backend.Players;

/// <summary>The publisher's accounts, as servers see them. A program that has them puts them into its runtime; in all others players are guests.</summary>
public interface IPublisherAccounts
{
    /// <summary>Asks the publisher whether somebody has just logged in there.</summary>
    /// <param name="token">What his program has got for it.</param>
    /// <param name="channel">The shop or page that his program came from.</param>
    /// <remarks>Any thread may ask. A failure means that nobody could say.</remarks>
    Task<bool> HasLoggedIn(string userId, string token, string channel);
}
