using Game.Account.Connection;
using Game.Account.Players;
using Protos;

namespace Game.Metagame.Connection;

/// <summary>Reloads the account over the existing connection when the client's copy may differ from the server's.</summary>
/// <remarks>This happens after a refusal, because many changes show before the server has agreed, and when the server requests it.</remarks>
[Listens]
public sealed partial class AccountRefresh : IDisposable
{
    private readonly CancellationTokenSource _end = new();

    /// <summary>The frame of the latest call to <see cref="Fetch"/>.</summary>
    private int _lastWish;

    public AccountRefresh() => Client.Subscribe(ILogin.Outdated, _ => Fetch().Forget());

    [Dependency] private static partial IMetagameClient Client { get; }
    [Dependency] private static partial IAccounts Accounts { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }

    /// <summary>The number of times that the account has been reloaded.</summary>
    public int Corrections { get; private set; }

    /// <summary>Reloads the account. Changes that the player makes meanwhile are not undone; they lead to another reload.</summary>
    /// <exception cref="Game.Account.Routes.RequestException">The server did not
    /// answer. The connection ends, and the next login loads the account.</exception>
    public Task Fetch()
    {
        _lastWish = Runtime.Current.Time.FrameCount;
        return InFlight.Once(this, async () =>
        {
            // Repeat if another reload was requested while this one was under way.
            for (var asked = -1; asked < _lastWish;)
            {
                // The connection may be silenced during a match.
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
