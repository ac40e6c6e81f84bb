using Game.Account.Characters;
using Game.Account.Routes;
using Game.Metagame.Players;
using Game.Metagame.Rewards;
using Game.Platform.Clock;
using Protos;

namespace Game.Metagame.Characters;

/// <summary>Does what players want with their characters, and tells the server.</summary>
/// <remarks>What the player pays and wears shows at once; a refusal ends the connection, and the next one brings the true account.</remarks>
public sealed partial class MetagameInventoryClient
{
    [Dependency] private partial ICharacters Characters { get; }
    [Dependency] private partial MetagameInventoryCache Inventory { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial CharacterReports Reports { get; }
    [Dependency] private partial SafeClock Clock { get; }

    public void MarkCharNotNew(string charId)
    {
        Inventory.MarkCharNotNew(charId);
        Characters.MarkCharNotNew(new DefaultArgs { Parameter = charId }).Forget();
    }

    /// <exception cref="RequestException">The server refused.</exception>
    public async Task ChangeCharacterActiveSkin(string charId, uint skinId)
    {
        Inventory.ChangeCharacterActiveSkin(charId, skinId);
        await Characters.ChangeCharSkin(new ChangeSkinArgs { CharId = charId, SkinId = skinId });
    }

    /// <summary>Buys one node of the upgrade tree.</summary>
    /// <returns>What the player has got beside a better character.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<IReadOnlyList<Reward>> UpgradeCharacterLevel(string charId, ConfigCharUpgradeLevel level)
    {
        Player.Wallet.SpendGold(UpgradeRules.GetPrice(Caches.Account, charId, level, Clock.Now()));
        return TakeOver(charId, level, await Characters.UpgradeCharacterLevel(new CharacterUpgradeArgs { Id = charId, Level = level.Level }));
    }

    /// <summary>Buys a level with everything that the character lacks on the one below.</summary>
    /// <inheritdoc cref="UpgradeCharacterLevel"/>
    public async Task<IReadOnlyList<Reward>> UpgradeAllLevel(string charId, ConfigCharUpgradeLevel root)
    {
        Player.Wallet.SpendGold(UpgradeRules.GetPriceOfAll(Caches.Account, charId, root, Clock.Now()));
        var below = Caches.Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradePerLevel($"{root.RootLevelValue - 1}.0").Select(static level => level.Level);
        return TakeOver(charId, root, await Characters.UpgradeCharacterAllLevel(new CharacterUpgradeAllArgs { Id = charId, Level = root.Level, PrevLevelChildren = { below } }));
    }

    /// <summary>Tells the server how the player has spread the points of his weapons. What it does not take is sent again the next time.</summary>
    public void UpdateWeaponPoints()
    {
        foreach (var weapons in Inventory.TakeChanges().GroupBy(static change => change.CharId, static change => change.WeaponId))
            SendPoints(weapons.Key, [.. weapons]).Forget();

        Inventory.NotifyObservers();
    }

    /// <summary>Wins a character with the treats that the player has gathered.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task UnlockCharacter(string charId)
    {
        await Characters.UnlockCharacter(new DefaultArgs { Parameter = charId });
        CharacterRules.Unlock(Caches.Account, charId);
        Reports.UnlockCharacter(charId);
    }

    private IReadOnlyList<Reward> TakeOver(string charId, ConfigCharUpgradeLevel level, CharacterUpgradeAnswer answer)
    {
        Inventory.UpdateCharacterUpgrade(charId, answer, level.Level, level.Children);
        Rewards.AddRewardsToCaches(Caches, answer.Rewards);
        return answer.Rewards;
    }

    private async Task SendPoints(string charId, string[] weaponIds)
    {
        var upgrade = Inventory.GetCharacterUpgrade(charId);
        try
        {
            await Characters.UpdateWeaponPoints(new UpdateWeaponPointsArgs { Id = charId, WeaponUpgrades = { weaponIds.Select(upgrade.GetWeapon) } });
        }
        catch
        {
            foreach (var weaponId in weaponIds)
                Inventory.NoteChange(charId, weaponId);

            throw;
        }
    }
}
