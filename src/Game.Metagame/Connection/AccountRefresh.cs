using Game.Account.Connection;
using Game.Account.Players;
using Protos;

namespace Game.Metagame.Connection;

/// <summary>Fetches the account anew, over the connection that stands, where the player's program may see another one than the server.</summary>
/// <remarks>That is so after a refusal, since much is shown before the server has agreed, and when the server says so itself.</remarks>
[Listens]
public sealed partial class AccountRefresh : IDisposable
{
    private readonly CancellationTokenSource _end = new();

    /// <summary>The frame in which somebody last wanted to know.</summary>
    private int _lastWish;

    public AccountRefresh() => Client.Subscribe(ILogin.Outdated, _ => Fetch().Forget());

    [Dependency] private static partial IMetagameClient Client { get; }
    [Dependency] private static partial IAccounts Accounts { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }

    /// <summary>How often the account has been fetched anew.</summary>
    public int Corrections { get; private set; }

    /// <summary>Brings the caches up to date. What the player does meanwhile is not undone: then the account is fetched after that.</summary>
    /// <exception cref="Game.Account.Routes.RequestException">The server did not answer. The connection ends then, and the next one brings the account.</exception>
    public Task Fetch()
    {
        _lastWish = Runtime.Current.Time.FrameCount;
        return InFlight.Once(this, async () =>
        {
            // An answer may come together with the news that it is old.
            for (var asked = -1; asked < _lastWish;)
            {
                // A match may have the network for itself.
                if (Client.IsSilenced)
                    await GameTask.Until(static () => !Client.IsSilenced, _end.Token);

                asked = Runtime.Current.Time.FrameCount;
                var truth = await Accounts.GetSections(new AccountSectionsArgs { Names = { Caches.Account.Sections.Select(static section => section.Name) } });
                Corrections++;
                Caches.Correct(truth);
            }
        });
    }

    public void Dispose()
    {
        Client.Unsubscribe(ILogin.Outdated);
        _end.Cancel();
    }
}
