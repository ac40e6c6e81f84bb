/*
 * Turns each test request into calls on rule classes such as RewardRules and LeagueRules, which
 * change the account held by the current visit. Methods whose result the client cannot work out
 * from the answer end in Reload, which tells it that its copy of the account is outdated. Requests
 * that concern other players wrap each drawn player in a new CheatHandler within the same
 * transaction and call the ordinary methods on it. Segments, leagues and levels that do not exist
 * are refused before the account changes.
 */
using Backend.Events;
using Backend.Hosting;
using Backend.Leagues;
using Backend.SagaMaps;
using Backend.Shop;
using Game.Account.Ads;
using Game.Account.Characters;
using Game.Account.Cheats;
using Game.Account.Connection;
using Game.Account.Events;
using Game.Account.Leagues;
using Game.Account.Rewards;
using Game.Account.Routes;
using Protos;

namespace Backend.Cheats;

/// <summary>Answers cheat requests, for people who test the game.</summary>
internal sealed class CheatHandler(Cheat cheat) : ICheats
{
    private const int OthersAtOnce = 10;

    private readonly Visit _visit = cheat.Visit;

    public async Task<RewardList> GiveMultipleRewards()
    {
        Reward[] rewards =
        [
            new() { Category = RewardCategory.Currency, Type = "soft", Amount = 1000 },
            new() { Category = RewardCategory.Currency, Type = "hard", Amount = 100 },
            new() { Category = RewardCategory.Chest, Type = "chest_1", Amount = 1 },
            new() { Category = RewardCategory.Character, Type = _visit.Account.Inventory.Data.SelectedCharId, Amount = 10 },
        ];
        RewardRules.Earn(_visit.Account, rewards, _visit.Now);
        return new RewardList { Rewards = { rewards } };
    }

    public async Task<RewardList> GiveRewards(RewardList wanted)
    {
        // The check runs only if the options contain names. The first mistake refuses the whole
        // request, so no part of a faulty list is earned.
        if (_visit.Options.Names is { } names && wanted.Rewards.SelectMany(names.Rewards.CheckPresent).FirstOrDefault() is { } mistake)
            throw new RequestException(QuenzaCodes.BadRequest, mistake.Text);

        // The answer holds what Earn returns instead of the wanted list, because the draw may
        // decide on other rewards than those named.
        return new RewardList { Rewards = { RandomRewards.Earn(_visit.Account, wanted.Rewards, _visit.Now, _visit.Random) } };
    }

    public async Task<DefaultAnswer> SetAdsSegment(DefaultInt32Args segment)
    {
        // Casting a number to an enum succeeds for undefined values too, so the segment has to be
        // looked up explicitly.
        if (!Enum.IsDefined((AdsSegment)segment.Parameter))
            throw new RequestException(QuenzaCodes.BadRequest, $"There is no segment {segment.Parameter}.");

        var section = _visit.Account.Get<DataAdsSegment>();
        section.Replace(new DataAdsSegment { Segment = segment.Parameter });
        _visit.Send(IAds.SegmentReceived, section.Data);
        return new DefaultAnswer();
    }

    /// <summary>
    /// The parameter is added to the present trophies; it is not a new total.
    /// </summary>
    public async Task<DefaultAnswer> GiveTrophies(DefaultInt32Args trophies) => ChangeTrophies(trophies.Parameter);

    public async Task<DefaultAnswer> GoToLeague(DefaultInt32Args league)
    {
        // Leagues are numbered from 1 up to and including the total count.
        var leagues = _visit.Account.Config.LeagueConfig;
        if (league.Parameter < 1 || league.Parameter > leagues.GetTotalLeagueCount())
            throw new RequestException(QuenzaCodes.BadRequest, $"There is no league {league.Parameter}.");

        // Goes to the lowest trophy count of the league by way of a difference. The subtraction is
        // done in long so that it can go below zero: a minimum of 400 for a player with 1000
        // trophies gives -600.
        return ChangeTrophies((int)(leagues.GetConfigForId(league.Parameter).TrophiesMin - (long)_visit.Account.Player.Data.Trophies));
    }

    public async Task<DefaultAnswer> UnlockCharacters(UnlockCharactersCheatArgs args)
    {
        var (account, tree) = (_visit.Account, _visit.Account.Config.CharacterUpgradeConfig);
        // Whole levels have keys such as "3.0" in the upgrade tree. The level matters only when
        // upgrading, so it is not checked otherwise.
        if (args.DoUpgrade && tree.GetConfigCharUpgradeLevel($"{args.Level}.0") == null)
            throw new RequestException(QuenzaCodes.BadRequest, $"There is no level {args.Level}.");

        // An empty id makes FindCharacters return all characters. If the selected character is
        // also the one to avoid, nothing is left to change.
        foreach (var charId in FindCharacters(args.OnlyCurrentChar ? account.Inventory.Data.SelectedCharId : "").Where(charId => charId != args.CharToAvoid))
        {
            // The character is added first, since the upgrades below are meant for one that the
            // account has.
            if (!CharacterRules.Has(account, charId))
                CharacterRules.Earn(account, charId, tokens: 1);

            if (!args.DoUpgrade)
                continue;

            // Raise is called once with the target level, while the critical path gives only the
            // whole levels one by one: level 3 gives "1.0", "2.0" and "3.0".
            if (!args.OnlyCriticalPath)
                UpgradeRules.Raise(account, charId, (int)args.Level, _visit.Now, _visit.Random);
            else
                for (var level = 1; level <= args.Level; level++)
                    UpgradeRules.Give(account, charId, $"{level}.0", _visit.Now, _visit.Random);
        }

        return Reload();
    }

    public async Task<DefaultAnswer> RemovePrimalInstincts(DefaultArgs charId)
    {
        // An empty parameter covers all characters; those without upgrade data yield null and are
        // skipped.
        foreach (var upgrade in FindCharacters(charId.Parameter).Select(id => UpgradeRules.Find(_visit.Account, id)))
            upgrade?.AchievedPrimalInstincts.Keys.Clear();

        // The keys were cleared directly in the data, so the section has to be told that it
        // changed.
        _visit.Account.Inventory.Touch();
        return Reload();
    }

    public async Task<DefaultAnswer> WinPointsInEvents()
    {
        // Players who have not been here since an event began take part in it from now on.
        new EventMaker(_visit).Refresh();
        EventRules.FinishTasks(_visit.Account, _visit.Now);
        return Reload();
    }

    public async Task<DefaultAnswer> WinPointsInEventsForOthers()
    {
        // The inner call already reloads the other player's account. The tester's own account
        // stays as it was and needs no reload.
        foreach (var other in DrawOthers())
            await other.WinPointsInEvents();

        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> GiveTrophiesToOthers(DefaultInt32Args trophies)
    {
        foreach (var other in DrawOthers())
            await other.GiveTrophies(trophies);

        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> ChangeSagaMap(DefaultInt32Args cheat)
    {
        // After an expired map, the next one begins.
        var map = (await new SagaMapHandler(_visit).GetSagaMap()).SagaMap ?? throw new RequestException(QuenzaCodes.NotFound, "The player has no saga map.");
        // Apply edits the map in place, hence the Touch afterwards. A number that matches no cheat
        // leaves the map unchanged.
        SagaMapCheats.Apply(map, (SagaMapCheat)cheat.Parameter, _visit.Now);
        _visit.Account.Get<SagaMap>().Touch();
        return Reload();
    }

    public async Task<DefaultAnswer> SetWatchedAds(DefaultInt32Args count)
    {
        var road = AdsRules.GetActiveRoad(_visit.Account, _visit.Now) ?? throw new RequestException(QuenzaCodes.NotFound, "The player sees no ads.");
        // Counts outside the road's range are moved to its nearest end: with a limit of 5, 9
        // becomes 5 and -1 becomes 0.
        AdsRules.SetWatched(_visit.Account, Math.Clamp(count.Parameter, 0, road.GetWatchedAdsLimit()), _visit.Now);
        return Reload();
    }

    public async Task<DefaultAnswer> RenewOffers()
    {
        new OfferMaker(_visit).Forget();
        _visit.Shared<OfferNews>().Send(_visit);
        return Reload();
    }

    private DefaultAnswer ChangeTrophies(int change)
    {
        // The rankings read the account, so they are updated only after the trophies have changed.
        LeagueRules.ChangeTrophies(_visit.Account, change);
        new Rankings(_visit.Database).Update(_visit.Account);
        return Reload();
    }

    /// <param name="charId">Empty for all.</param>
    private IEnumerable<string> FindCharacters(string charId) => charId.Length > 0 ? [charId] : _visit.Account.Config.CharacterConfig.Chars.Select(static character => character.Id);

    /// <summary>
    /// Picks up to OthersAtOnce random players, never the tester. Each handler is built when the
    /// loop reaches it, and its visit shares the transaction of this one.
    /// </summary>
    private IEnumerable<CheatHandler> DrawOthers() =>
        from id in _visit.Database.Read("SELECT id FROM players WHERE id != ?1 ORDER BY random() LIMIT ?2", static row => row.GetString(0), _visit.Player.Id, OthersAtOnce)
        select new CheatHandler(new Cheat(new Visit(_visit.Transaction, _visit.Find(id)!)));

    /// <summary>Lets the player's program read the account again, which it cannot change by itself.</summary>
    private DefaultAnswer Reload()
    {
        _visit.Send(ILogin.Outdated, new DefaultAnswer());
        return new DefaultAnswer();
    }
}
