using Backend.Clans;
using Backend.Hosting;
using Backend.Leagues;
using Backend.Storage;
using Backend.Teams;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Events;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Players;

/// <summary>Changes a player's own account at the player's request.</summary>
internal sealed class PlayerHandler(Visit visit) : IPlayers, IArrival
{
    private const int SecondsInCountry = 24 * 60 * 60;

    /// <summary>Checks the player's name again, since the list of forbidden words may have grown.</summary>
    public void Refresh() => NameRules.Sanitize(visit.Account, visit.Random.Next);

    public async Task<DefaultAnswer> ChangeName(DefaultArgs name)
    {
        NameRules.Change(visit.Account, name.Parameter, visit.Now);
        new TeamHandler(visit).ShowName();
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> UpdateLocale(DefaultArgs country)
    {
        var record = visit.Account.Get<PlayerRecord>();
        if (Countries.FindContinent(country.Parameter) == null)
            throw new RequestException(QuenzaCodes.NotFound, "no such country");

        if (record.Data.LocaleAvailableAt > visit.Now)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player has just come to another country.");

        record.Data.LocaleAvailableAt = visit.Now + SecondsInCountry;
        record.Touch();
        visit.Account.Player.Data.Locale = country.Parameter;
        visit.Account.Player.Touch();
        new Rankings(visit.Database).Update(visit.Account);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> ChangeChar(DefaultArgs charId)
    {
        CharacterRules.Select(visit.Account, charId.Parameter);
        new TeamHandler(visit).ShowChoice();
        return new DefaultAnswer();
    }

    /// <remarks>The client has already subtracted the price. If its price differs
    /// from the server's, the refusal makes it reload the account.</remarks>
    public async Task<DefaultAnswer> ExchangeGems(ExchangeGemsArgs args)
    {
        if (args.GemsCost != GemExchangeRules.GetPrice(visit.Account, args.MissingGold))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The price is another one.");

        GemExchangeRules.Exchange(visit.Account, args.MissingGold);
        return new DefaultAnswer();
    }

    public async Task<GetMetagamePlayerProfileAnswer> GetMetagamePlayerProfile(DefaultArgs playerId) =>
        visit.Find(playerId.Parameter) is { } player
            ? new GetMetagamePlayerProfileAnswer { MetagamePlayerProfile = Describe(player) }
            : throw new RequestException(QuenzaCodes.NotFound, "no such player");

    public async Task<RewardList> ClaimReward(DefaultArgs id)
    {
        // A gift announced on a public inbox page has the id of a code, which is redeemed first.
        if (RedeemCodeHandler.FindCode(id.Parameter) is { } code && !MailRules.IsKnown(visit.Account, id.Parameter))
            await new RedeemCodeHandler(visit).RedeemCode(new RedeemCodeArgs { Code = code });

        return MailRules.Claim(visit.Account, id.Parameter, visit.Now, visit.Random);
    }

    public async Task<PlayerRefillEventEnergyAnswer> RefillEventEnergy(DefaultArgs args)
    {
        EventEnergyRules.Refill(visit.Account, visit.Now);

        // The client replaces its energy, from which it may have taken the price of a match whose result is still on its way here.
        visit.Transaction.World.Sessions.Find(visit.Player.Id)?.ToldAt = visit.Now;
        return new PlayerRefillEventEnergyAnswer { EventEnergy = visit.Account.Player.Data.EventEnergy };
    }

    private MetagamePlayerProfile Describe(Participant player)
    {
        var account = player.Account;
        return new MetagamePlayerProfile
        {
            Player = PlayerSummary.Describe(account, visit.Now),
            DataInventory = account.Inventory.Data,
            DataLoadouts = account.Loadouts.Data,
            Stats = account.Get<PlayerStats>().Data,
            DataClan = account.Clan.Data is { Id.Length: > 0 } clan ? clan : null,
            ClanRank = new ClanBook(visit.Transaction).FindOf(player)?.GetRank(player.Id) ?? "",
        };
    }
}
