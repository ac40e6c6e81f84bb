using Game.Account.Routes;
using Game.Account.SpinWheels;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.SpinWheels;

/// <summary>Turns wheels of prizes on the server.</summary>
public sealed partial class MetagameSpinWheelClient : IDisposable
{
    private const double LongestInterruption = 600;

    private readonly CancellationTokenSource _end = new();

    [Dependency] private static partial ISpinWheels Wheels { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial AccountRefresh Account { get; }
    [Dependency] private partial InFlight InFlight { get; }

    /// <summary>Spends a ticket. The prize is in the account then, and noted until the player has seen it.</summary>
    /// <exception cref="RequestException">The server refused, or could not be reached.</exception>
    /// <exception cref="OperationCanceledException">The game starts anew, and nobody is there to be told.</exception>
    public Task<(LiveopsSpinWheelAnswer Answer, CollectedRewards Prize)> Spin(LiveopsSpinWheelArgs args) => InFlight.Once(new Ticket(args.TicketID), async () =>
    {
        var logins = Caches.Logins;
        PlayerPreferences.UnansweredLiveopsSpin = $"{args}";
        LiveopsSpinWheelAnswer answer;
        try
        {
            answer = await Ask(args);
        }
        catch (RequestException refusal) when (refusal.IsRefusal)
        {
            PlayerPreferences.UnansweredLiveopsSpin = "";
            throw;
        }

        PlayerPreferences.UnansweredLiveopsSpin = "";
        Note(answer);
        if (logins == Caches.Logins)
            return (answer, Rewards.AddRewardsToCaches(Caches, [answer.Reward]));

        // Nobody can say whether the login since then has brought the prize already.
        await Account.Fetch();
        return (answer, Rewards.Recognize([answer.Reward]));
    });

    /// <summary>Asks for the prize of a spin during which the program has ended, so that home can show it. Once: whatever is wrong with it must not trouble each start.</summary>
    public Task Recover() => InFlight.Once(nameof(Recover), async () =>
    {
        var unanswered = PlayerPreferences.UnansweredLiveopsSpin;
        PlayerPreferences.UnansweredLiveopsSpin = "";
        if (unanswered.Length == 0)
            return;

        try
        {
            var answer = await Wheels.SpinWheel(LiveopsSpinWheelArgs.Parser.ParseJson(unanswered));
            await Account.Fetch();
            Note(answer);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException or InvalidProtocolBufferException)
        {
            Log.Error("Nobody knows what the last spin has brought: " + failure.Message);
        }
    });

    public void Dispose() => _end.Cancel();

    private static void Note(LiveopsSpinWheelAnswer answer)
    {
        PlayerPreferences.PendingLiveopsSpinReward = answer.Reward;
        PlayerPreferences.HasPendingLiveopsSpinReward = true;
    }

    /// <summary>Asks again when the connection was lost: the server may have drawn the prize, and gives the same answer (idempotency).</summary>
    private async Task<LiveopsSpinWheelAnswer> Ask(LiveopsSpinWheelArgs args)
    {
        var (logins, begin) = (Caches.Logins, Runtime.Current.Time.RealNow);
        try
        {
            return await Wheels.SpinWheel(args);
        }
        catch (Exception loss) when (loss is OperationCanceledException or RequestException { IsRefusal: false })
        {
            await GameTask.Until(() => Caches.Logins != logins || Runtime.Current.Time.RealNow - begin > LongestInterruption, _end.Token);
            if (Caches.Logins == logins)
                throw new RequestException(QuenzaCodes.Timeout, loss.Message);
        }

        try
        {
            return await Wheels.SpinWheel(args);
        }
        catch (OperationCanceledException loss) when (!_end.IsCancellationRequested)
        {
            throw new RequestException(QuenzaCodes.Timeout, loss.Message);
        }
    }

    private sealed record Ticket(string Id);
}
