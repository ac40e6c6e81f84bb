using Game.Account;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.TowerOfFortune;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Game.Platform.Assets;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.TowerOfFortune;

/// <summary>Lets the player climb the tower of fortune: starts a climb, opens doors, pays the guard and claims the rewards.</summary>
/// <remarks>Actions and their prices are applied to the account before the server answers.
/// If the server refuses, the account is reloaded before the task fails.</remarks>
public sealed partial class TowerOfFortuneProvider
{
    private const int Doors = 4;

    [Dependency] private static partial ITowerOfFortune Tower { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial TowerOfFortuneCache Cache { get; }
    [Dependency] private partial TowerOfFortuneCharger Charger { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial AccountRefresh Truth { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial IAssetSystem? Downloads { get; }

    private PlayerAccount Account => Caches.Account;

    /// <summary>The price of the next climb; null if no tower is open.</summary>
    public TofCurrencySpec? EntryCost => TowerRules.FindRunning(Account, Caches.Clock.Now()) is { } tower ? TowerRules.GetEntryCost(Account, tower, Caches.Clock.Now()) : null;

    /// <summary>The price for which the guard allows another try; null without a tower.</summary>
    public TofCurrencySpec? ContinueCost => Cache.Tower is { } tower ? TowerRules.GetContinueCost(Account, tower) : null;

    /// <summary>True if the tower is open to this player and all its assets are downloaded.</summary>
    public bool CanShowToF(bool requiresFreeEntry) =>
        TowerRules.IsOpen(Account, Caches.Clock.Now()) && Downloads is not { HasAssetsToDownload: true } && (!requiresFreeEntry || Cache.RemainingFreeEntries > 0);

    /// <summary>Requests the tower and the player's progress.</summary>
    /// <exception cref="RequestException">The server did not answer, or refused.</exception>
    public async Task Update() => Cache.UpdateCache(await Tower.GetPlayerTowerOfFortune());

    /// <summary>Pays and starts a climb.</summary>
    /// <exception cref="RequestException">No tower is open, a climb has already begun, the player cannot pay, or the server refused.</exception>
    public Task StartTowerOfFortune() => InFlight.Once(new Step("start"), async () =>
    {
        var (now, reset) = (Caches.Clock.Now(), Cache.NextEntryIntervalResetTime);
        if (TowerRules.FindRunning(Account, now) is not { } tower || TowerRules.IsClimbing(Account))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player cannot enter the tower.");

        PlayerPreferences.TowerPlaythrough = Guid.NewGuid().ToString();
        Pay(TowerRules.GetEntryCost(Account, tower, now), "StartTowerOfFortune");
        TowerRules.Start(Account, tower, now);
        PlayerPreferences.TowerGuardDoor = -1;
        await Agree(Tower.StartTowerOfFortune());
        await Task.WhenAny(Update());

        // The server may have counted this entry in another interval and deducted another price.
        if (reset != Cache.NextEntryIntervalResetTime)
            await Task.WhenAny(Truth.Fetch());
    });

    /// <summary>Opens a door.</summary>
    /// <returns>The reward behind this door, followed by those behind the other doors.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<IReadOnlyList<Reward>> ChooseCard(int door) => InFlight.Once<IReadOnlyList<Reward>>(new Step("choose"), async () =>
    {
        var rewards = (await Agree(Tower.ChooseCard())).Rewards;
        PlayerPreferences.TowerGuardDoor = rewards[0].IsBomb ? door : -1;
        TowerRules.Take(Account, rewards[0]);
        return rewards;
    });

    /// <summary>Pays the guard, so that the player can try the floor again.</summary>
    /// <exception cref="RequestException">The tower has ended, there is no guard, the player cannot pay, or the server refused.</exception>
    public Task ContinuePlaying() => InFlight.Once(new Step("continue"), async () =>
    {
        if (TowerRules.FindRunning(Account, Caches.Clock.Now()) is not { } tower || Cache.Status.GameState != TofState.Continue)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "There is no guard to pass.");

        Pay(TowerRules.GetContinueCost(Account, tower), "ContinueTowerOfFortune");
        TowerRules.Continue(Account);
        await Agree(Tower.ContinuePlaying());
    });

    /// <summary>Ends the climb and adds its rewards to the account.</summary>
    /// <returns>The rewards of the climb.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<CollectedRewards> FinishTowerOfFortune() => InFlight.Once(new Step("finish"), async () =>
    {
        TowerRules.Finish(Account, losesRewards: false);
        var rewards = (await Agree(Tower.FinishTowerOfFortune(new DefaultBoolArgs()))).Rewards;
        PlayerPreferences.TowerGuardDoor = -1;
        return Rewards.AddRewardsToCaches(Caches, rewards);
    });

    /// <summary>The number of the door behind which the player has met this floor's guard, from 0; -1 if there was no guard yet.</summary>
    /// <remarks>If the door is unknown because the answer was lost, a random one is chosen and stored.</remarks>
    public int FindGuardDoor()
    {
        if (!TowerRules.IsClimbing(Account) || !Cache.Status.FloorFirstTryUsed)
            return -1;

        if (PlayerPreferences.TowerGuardDoor is < 0 or >= Doors)
            PlayerPreferences.TowerGuardDoor = Runtime.Current.Random.Next(Doors);

        return PlayerPreferences.TowerGuardDoor;
    }

    private void Pay(TofCurrencySpec cost, string source)
    {
        if (Charger.TryPaying(cost, source) > 0)
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"The player lacks {cost.Type}.");
    }

    /// <summary>Waits for the answer. If the server refuses, the account is reloaded before the exception reaches the caller.</summary>
    private async Task<T> Agree<T>(Task<T> request)
    {
        try
        {
            return await request;
        }
        catch (RequestException refusal) when (refusal.IsRefusal)
        {
            await Task.WhenAny(Truth.Fetch());
            throw;
        }
    }

    private sealed record Step(string Name);
}
