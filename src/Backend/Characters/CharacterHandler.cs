/*
 * Handles a player's requests about characters: upgrades, weapon points, unlocking, skins and the
 * mark for new ones. The rules classes change the account, and this class supplies the time, the
 * random numbers and the moment whose price applies. Upgrades and skins also call
 * TeamHandler.ShowMember afterwards, so that the team sees the change. Begin gives a new player
 * the first character, Refresh opens further levels, and Enter describes the player's character
 * for a match.
 */
using Backend.Hosting;
using Backend.Matches;
using Backend.Shop;
using Backend.Teams;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Tutorials;
using Protos;

namespace Backend.Characters;

/// <summary>Upgrades, dresses and unlocks characters, and adds the chosen one to matches.</summary>
internal sealed class CharacterHandler(Visit visit) : ICharacters, IArrival, IMatchPart
{
    public async Task<CharacterUpgradeAnswer> UpgradeCharacterLevel(CharacterUpgradeArgs args)
    {
        // FindMoment must get the price function that fits the purchase: GetPrice for a single
        // level here, GetPriceOfAll for BuyAll below. Otherwise the moment would be chosen by a
        // price that is not the one charged.
        var answer = UpgradeRules.Buy(visit.Account, args.Id, args.Level, FindMoment(args.Id, args.Level, UpgradeRules.GetPrice), visit.Random);
        new TeamHandler(visit).ShowMember();
        return answer;
    }

    public async Task<CharacterUpgradeAnswer> UpgradeCharacterAllLevel(CharacterUpgradeAllArgs args)
    {
        var answer = UpgradeRules.BuyAll(visit.Account, args.Id, args.Level, FindMoment(args.Id, args.Level, UpgradeRules.GetPriceOfAll), visit.Random);
        new TeamHandler(visit).ShowMember();
        return answer;
    }

    public async Task<DefaultAnswer> UpdateWeaponPoints(UpdateWeaponPointsArgs args)
    {
        UpgradeRules.SpreadPoints(visit.Account, args.Id, args.WeaponUpgrades);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> UnlockCharacter(DefaultArgs charId)
    {
        // A server that allows cheats is for trying the game out: the character need not be earned.
        if (visit.Options.AllowsCheats && !CharacterRules.CanUnlock(visit.Account, charId.Parameter))
            CharacterRules.Grant(visit.Account, charId.Parameter);
        else
            CharacterRules.Unlock(visit.Account, charId.Parameter);

        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> ChangeCharSkin(ChangeSkinArgs args)
    {
        CharacterRules.Wear(visit.Account, args.CharId, args.SkinId);
        new TeamHandler(visit).ShowMember();
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> MarkCharNotNew(DefaultArgs charId)
    {
        CharacterRules.See(visit.Account, charId.Parameter);
        return new DefaultAnswer();
    }

    /// <summary>Gives the player the starter animal chosen in the tutorial, with the upgrades made there.</summary>
    public void Begin(SyncPlayerArgs tutorial)
    {
        var config = visit.Account.Config.CharacterConfig;
        // Leaves out starters that the configuration does not have at this time. If none remains,
        // the player gets no character here.
        var starters = TutorialConstants.InitialCharacters.Where(charId => config.CharExists(charId, visit.Now)).ToArray();
        if (starters.Length == 0)
            return;

        // The choice comes from the client and counts only if it is one of the available starters.
        // Any other value gives the first of them.
        var starter = starters.Contains(tutorial.SelectedCharId) ? tutorial.SelectedCharId : starters[0];
        var hasPlayed = TutorialRules.HasPlayed(tutorial.Trophies);
        // Earn comes first, because the steps below work on a character that the player has.
        // Without a played tutorial there are no tokens and no first upgrade.
        CharacterRules.Earn(visit.Account, starter, tokens: hasPlayed ? TutorialConstants.Matches : 0);
        if (hasPlayed)
            UpgradeRules.Give(visit.Account, starter, TutorialConstants.FirstUpgrade, visit.Now, visit.Random);

        // The player has played the whole tutorial with this character, so it gets all trophies.
        CharacterRules.ChangeTrophies(visit.Account, starter, TutorialRules.GetTrophies(tutorial.Trophies));
        // Marks the starter as seen, as the player already knows it from the tutorial, and then
        // makes it the selected character.
        CharacterRules.See(visit.Account, starter);
        CharacterRules.Select(visit.Account, starter);
    }

    public void Refresh() => UpgradeRules.OpenNextLevels(visit.Account);

    public void Enter(GetPlayerProfileAnswer profile, DataGameMode mode) => MatchProfileRules.Describe(visit.Account, profile, mode);

    /// <summary>
    /// Finds the time for which a price is calculated, which the purchase then uses in place of the
    /// present. ShownPrice gets a function that gives the price of this level at a chosen time. For
    /// a level name that the configuration does not know there is no price to compare, so the
    /// present time is returned and the purchase itself has to deal with the name.
    /// </summary>
    private long FindMoment(string charId, string levelName, Func<PlayerAccount, string, ConfigCharUpgradeLevel, long, int> getPrice) =>
        visit.Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(levelName) is { } level ? ShownPrice.FindMoment(visit, at => getPrice(visit.Account, charId, level, at)) : visit.Now;
}
