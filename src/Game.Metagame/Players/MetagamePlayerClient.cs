using Game.Account;
using Game.Account.AbTests;
using Game.Account.Bans;
using Game.Account.Characters;
using Game.Account.Events;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame.Connection;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Players;

/// <summary>Requests that concern the player's own account.</summary>
/// <remarks>Changes that should succeed are applied before the server answers. If the server refuses, the account is reloaded.</remarks>
public sealed partial class MetagamePlayerClient
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private static partial IPlayers Players { get; }
    [Dependency] private static partial IAccounts Accounts { get; }
    [Dependency] private static partial IBans Bans { get; }
    [Dependency] private static partial Player Credentials { get; }
    [Dependency] private static partial ITutorialSteps TutorialSteps { get; }
    [Dependency] private static partial ITutorialSkip TutorialSkip { get; }

    private PlayerAccount Account => Caches.Account;

    /// <exception cref="RequestException">The player cannot change to this name now.</exception>
    public async Task ChangePlayerName(string name)
    {
        var now = Caches.Clock.Now();
        await Players.ChangeName(new DefaultArgs { Parameter = name });
        NameRules.Change(Account, name, now);
    }

    public async Task ChangePlayerChar(string newCharId)
    {
        CharacterRules.Select(Account, newCharId);
        await Players.ChangeChar(new DefaultArgs { Parameter = newCharId });
    }

    /// <summary>Exchanges gems for the gold that the player lacks.</summary>
    /// <exception cref="RequestException">The player has too few gems.</exception>
    public async Task ExchangeCurrency(int missingGold)
    {
        var price = GemExchangeRules.GetPrice(Account, missingGold);
        GemExchangeRules.Exchange(Account, missingGold);
        await Players.ExchangeGems(new ExchangeGemsArgs { MissingGold = missingGold, GemsCost = price });
    }

    /// <exception cref="RequestException">There is no such player.</exception>
    public async Task<MetagamePlayerProfile> GetMetagamePlayerProfile(string playerId) =>
        new((await Players.GetMetagamePlayerProfile(new DefaultArgs { Parameter = playerId })).MetagamePlayerProfile, Account.Config);

    /// <param name="country">A country code of two letters.</param>
    public async Task UpdateLocale(string country)
    {
        await Players.UpdateLocale(new DefaultArgs { Parameter = country });
        Account.Player.Data.Locale = country;
        Account.Player.Touch();
    }

    /// <summary>Deletes the account on the server for ever, and then all data about the player on this device.</summary>
    /// <remarks>The game must be restarted afterwards.</remarks>
    /// <exception cref="RequestException">The account still exists. If the
    /// connection was lost, this is only certain after the next login.</exception>
    public async Task DeleteAccount()
    {
        PlayerPreferences.IsLeaving = true;
        await Accounts.ErasePlayerAccount();
        Credentials.Forget();
    }

    /// <summary>Completes the present step of the tutorial. Idempotent, as the request names the step.</summary>
    public Task CompleteTutorialStep() => InFlight.Once(new TutorialStep(), async () =>
    {
        var step = TutorialRules.GetStep(Account);
        TutorialRules.CompleteStep(Account);
        await TutorialSteps.CompleteTutorialStep(new DefaultArgs { Parameter = $"{step}" });
    });

    public async Task CompleteTutorial()
    {
        TutorialRules.Set(Account, MetagameTutorialStepType.Complete);
        await TutorialSkip.CompleteTutorial(new DefaultArgs());
    }

    /// <summary>Restarts the tutorial in this client only, without telling the server.</summary>
    public void ResetTutorialLocal() => TutorialRules.Set(Account, MetagameTutorialStepType.Onboarding);

    /// <summary>Claims a present from the player's mail.</summary>
    /// <returns>Null if the present was already claimed.</returns>
    public async Task<RewardList?> ClaimReward(string id)
    {
        try
        {
            return await Players.ClaimReward(new DefaultArgs { Parameter = id });
        }
        catch (RequestException refusal) when (refusal.Code is QuenzaCodes.NotFound or QuenzaCodes.Conflict)
        {
            return null;
        }
    }

    /// <summary>Marks an operator's notice as read, so that the player does not see it again. Another one may have come meanwhile.</summary>
    public async Task ReadNotice(string kind)
    {
        if (Caches.PlayerCache.Ban?.NotificationType == kind)
            Caches.PlayerCache.ClearBanIfApplicable();

        await Bans.ReadNotice(new DefaultArgs { Parameter = kind });
    }

    /// <summary>Requests the event energy that has become available with time, if there is any.</summary>
    public async Task RefillEventEnergy()
    {
        if (!Caches.PlayerCache.IsEventEnergyRefillDue)
            return;

        try
        {
            if ((await Players.RefillEventEnergy(new DefaultArgs())).EventEnergy is not { } energy)
                return;

            Account.Player.Data.EventEnergy = energy;
            Account.Player.Touch();
        }
        catch (RequestException failure)
        {
            Log.Error($"Error to refill event energy. {failure.Message}");
        }
    }

    private sealed record TutorialStep;
}
