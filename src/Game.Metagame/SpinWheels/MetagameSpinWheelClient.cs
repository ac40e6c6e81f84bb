using Game.Account.Routes;
using Game.Account.SpinWheels;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.SpinWheels;

/// <summary>Spins prize wheels on the server.</summary>
public sealed partial class MetagameSpinWheelClient
{
    [Dependency] private static partial ISpinWheels Wheels { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial AccountRefresh Account { get; }
    [Dependency] private partial InFlight InFlight { get; }

    /// <summary>Spends a ticket and adds the prize to the account. The prize is
    /// also stored in the preferences until the player has seen it.</summary>
    /// <exception cref="RequestException">The server refused, or could not be reached.</exception>
    /// <exception cref="OperationCanceledException">The server refuses all players, as another screen tells them.</exception>
    public Task<(LiveopsSpinWheelAnswer Answer, CollectedRewards Prize)> Spin(LiveopsSpinWheelArgs args) => InFlight.Once(new Ticket(args.TicketID), async () =>
    {
        PlayerPreferences.UnansweredLiveopsSpin = $"{args}";
        LiveopsSpinWheelAnswer answer;
        try
        {
            answer = await Wheels.SpinWheel(args);
        }
        catch (RequestException refusal) when (refusal.IsRefusal)
        {
            PlayerPreferences.UnansweredLiveopsSpin = "";
            throw;
        }

        PlayerPreferences.UnansweredLiveopsSpin = "";
        Note(answer);
        return (answer, Rewards.AddRewardsToCaches(Caches, [answer.Reward]));
    });

    /// <summary>Requests the prize of a spin during which the program ended, so that the home screen
    /// can show it. Tried only once, so that an error does not return at each start.</summary>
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

    private static void Note(LiveopsSpinWheelAnswer answer)
    {
        PlayerPreferences.PendingLiveopsSpinReward = answer.Reward;
        PlayerPreferences.HasPendingLiveopsSpinReward = true;
    }

    private sealed record Ticket(string Id);
}
