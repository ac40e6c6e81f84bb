using Game.Account.Routes;
using Game.Account.SpinWheels;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.SpinWheels;

/// <summary>Turns wheels of prizes on the server.</summary>
public sealed partial class MetagameSpinWheelClient
{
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

    private static void Note(LiveopsSpinWheelAnswer answer)
    {
        PlayerPreferences.PendingLiveopsSpinReward = answer.Reward;
        PlayerPreferences.HasPendingLiveopsSpinReward = true;
    }

    private sealed record Ticket(string Id);
}
