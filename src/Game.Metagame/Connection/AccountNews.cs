using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Hears when the account has changed in a way that the player's program cannot know.</summary>
[Listens]
public sealed partial class AccountNews : IDisposable
{
    public AccountNews() => Client.Subscribe(ILogin.Outdated, _ => Outdated?.Invoke());

    /// <summary>The player has to log in again to see his account as it is.</summary>
    public event Action? Outdated;

    [Dependency] private static partial IMetagameClient Client { get; }

    public void Dispose() => Client.Unsubscribe(ILogin.Outdated);
}
