using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Metagame.Players;
using Game.Metagame.Rewards;
using Game.Platform.Clock;
using Protos;

namespace Game.Metagame.Characters;

/// <summary>Applies the player's changes to characters, and sends them to the server.</summary>
/// <remarks>Payments and new skins show at once. If the server refuses them, the connection ends, and the next login restores the account.</remarks>
public sealed partial class MetagameInventoryClient
{
    [Dependency] private partial ICharacters Characters { get; }
    [Dependency] private partial MetagameInventoryCache Inventory { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial CharacterReports Reports { get; }
    [Dependency] private partial SafeClock Clock { get; }
    [Dependency] private partial InFlight InFlight { get; }

    /// <summary>True while unlocking a character waits for the server's answer.</summary>
    public bool IsUnlocking(string charId) => InFlight.Things.Contains(new NewCharacter(charId));

    /// <summary>True while an upgrade of a character waits for the server's answer.</summary>
    public bool IsUpgrading(string charId) => InFlight.Things.OfType<TreeNode>().Any(node => node.CharId == charId);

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
    /// <returns>The rewards beside the upgrade itself.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<CollectedRewards> UpgradeCharacterLevel(string charId, ConfigCharUpgradeLevel level) => InFlight.Once(new TreeNode(charId, level.Level), async () =>
    {
        Player.Wallet.SpendGold(UpgradeRules.GetPrice(Caches.Account, charId, level, Clock.Now()));
        return TakeOver(charId, level, await Characters.UpgradeCharacterLevel(new CharacterUpgradeArgs { Id = charId, Level = level.Level }));
    });

    /// <summary>Buys a level with all missing upgrades of the level below.</summary>
    /// <inheritdoc cref="UpgradeCharacterLevel"/>
    public Task<CollectedRewards> UpgradeAllLevel(string charId, ConfigCharUpgradeLevel root) => InFlight.Once(new TreeNode(charId, root.Level), async () =>
    {
        Player.Wallet.SpendGold(UpgradeRules.GetPriceOfAll(Caches.Account, charId, root, Clock.Now()));
        var below = Caches.Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradePerLevel($"{root.RootLevelValue - 1}.0").Select(static level => level.Level);
        return TakeOver(charId, root, await Characters.UpgradeCharacterAllLevel(new CharacterUpgradeAllArgs { Id = charId, Level = root.Level, PrevLevelChildren = { below } }));
    });

    /// <summary>Sends the player's distribution of weapon points to the server. After a failure, it is sent again the next time.</summary>
    public void UpdateWeaponPoints()
    {
        foreach (var weapons in Inventory.TakeChanges().GroupBy(static change => change.CharId, static change => change.WeaponId))
            SendPoints(weapons.Key, [.. weapons]).Forget();

        Inventory.NotifyObservers();
    }

    /// <summary>Unlocks a character with treats.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<CollectedRewards> UnlockCharacter(string charId) => InFlight.Once(new NewCharacter(charId), async () =>
    {
        await Characters.UnlockCharacter(new DefaultArgs { Parameter = charId });
        CharacterRules.Unlock(Caches.Account, charId);
        Reports.UnlockCharacter(charId);
        return new CollectedRewards([new Reward { Category = RewardCategory.Character, Type = charId, Amount = 1 }], RewardsDelta.None with { NewEarnedCharacters = [charId] });
    });

    private CollectedRewards TakeOver(string charId, ConfigCharUpgradeLevel level, CharacterUpgradeAnswer answer)
    {
        Inventory.UpdateCharacterUpgrade(charId, answer, level.Level, level.Children);
        return Rewards.AddRewardsToCaches(Caches, answer.Rewards);
    }

    private async Task SendPoints(string charId, string[] weaponIds)
    {
        var upgrade = Inventory.GetCharacterUpgrade(charId);
        try
        {
            await Characters.UpdateWeaponPoints(new UpdateWeaponPointsArgs { Id = charId, WeaponUpgrades = { weaponIds.Select(upgrade.GetWeapon) } });
        }
        catch (Exception failure) when (failure is not RequestException { IsRefusal: true })
        {
            foreach (var weaponId in weaponIds)
                Inventory.NoteChange(charId, weaponId);

            throw;
        }
    }

    private sealed record NewCharacter(string CharId);

    private sealed record TreeNode(string CharId, string Level);
}
