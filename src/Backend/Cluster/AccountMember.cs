using System.Collections.Concurrent;
using Backend.Hosting;
using Backend.Matches;
using Google.Protobuf;

namespace Backend.Cluster;

/// <summary>An account server as member of a cluster. It answers the cluster's match servers and detects when one of them has died.</summary>
public sealed class AccountMember : IAsyncDisposable
{
    /// <summary>The member type under which match servers look up account servers.</summary>
    public const string Type = "metagame";

    /// <summary>Milliseconds of silence after which a match server is pinged. Match servers call every second.</summary>
    private const int LongestSilence = 1500;

    /// <summary>Milliseconds after which a match server that neither calls nor answers pings counts as dead.</summary>
    private const int LongestStandstill = 5000;

    private static readonly TimeSpan PauseBetweenLooks = TimeSpan.FromSeconds(0.5);

    private readonly ConcurrentDictionary<string, RoomSession> _callers = [];
    private readonly CancellationTokenSource _closing = new();
    private readonly AccountServer _accounts;
    private QuenzaCluster? _cluster;
    private Task _looking = Task.CompletedTask;

    private AccountMember(AccountServer accounts) => _accounts = accounts;

    /// <inheritdoc cref="QuenzaCluster.Join"/>
    public static async Task<AccountMember> Join(AccountServer accounts, ClusterOptions options, Server self, CancellationToken cancellation = default)
    {
        var member = new AccountMember(accounts);
        member._cluster = await QuenzaCluster.Join(options, self, answer: member.Answer, cancellation: cancellation).ConfigureAwait(false);
        member._looking = Task.Run(member.Look);
        return member;
    }

    public async ValueTask DisposeAsync()
    {
        await _closing.CancelAsync().ConfigureAwait(false);
        await _looking.ConfigureAwait(false);
        await _cluster!.DisposeAsync().ConfigureAwait(false);
        _closing.Dispose();
    }

    private Task<IMessage> Answer(string sender, string route, ReadOnlyMemory<byte> args)
    {
        var caller = _callers.GetOrAdd(sender, _ => _accounts.AdmitRoom());
        caller.LastSign = Environment.TickCount64;
        return caller.Answer(route, args);
    }

    private async Task Look()
    {
        while (!_closing.IsCancellationRequested)
        {
            var silentSince = Environment.TickCount64 - LongestSilence;
            if (_cluster!.IsSteady)
                await Task.WhenAll(_callers.Where(caller => caller.Value.LastSign < silentSince).Select(caller => LookAfter(caller.Key, caller.Value))).ConfigureAwait(false);

            await Task.Delay(PauseBetweenLooks, _closing.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    private async Task LookAfter(string id, RoomSession caller)
    {
        var isThere = await _cluster!.IsThere(id).ConfigureAwait(false);
        if (isThere == true)
            caller.LastSign = Environment.TickCount64;
        else if ((isThere == false || Environment.TickCount64 - caller.LastSign > LongestStandstill) && _callers.TryRemove(id, out _))
            caller.End();
    }
}
