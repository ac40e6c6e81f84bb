using Game.Account.Characters;
using Game.Account.Items;
using Game.Match.Animals;
using Game.Match.Players;
using Game.Platform.Objects;
using Protos;

namespace Game.Match.Items;

/// <summary>Computes a match's attributes from players' items and weapon upgrades.</summary>
/// <remarks>The server and each client compute them from the same profile, and must get the same values.</remarks>
public sealed class GameplayAttributesFactory(MetagameItemConfig itemConfig)
{
    /// <summary>The attributes of a set of items. Unknown items are ignored, and levels out of range are clamped.</summary>
    public GameplayAttributes Create(PlayerProfileItems items)
    {
        var attributes = new GameplayAttributes();
        foreach (var item in items.Items)
        {
            if (itemConfig.GetConfigsGameplayItem(item.Key) is { } effects)
                AddEffects(attributes, item, effects);
            else
                Log.Warning($"No gameplay values for the item {item.Key}.");
        }

        return attributes;
    }

    /// <summary>Adds a player's weapon upgrades. Attributes that items have already given stay.</summary>
    public static void InsertWeaponUpgradeSkills(GameplayAttributes attributes, SceneObject playerObject)
    {
        var player = playerObject.GetComponent<PlayerController>();
        if (!player.Exists() || player.Profile is not { } profile)
            return;

        ProfileWeaponUpgrade?[] weapons = [profile.CharacterUpgrade.Weapon1, profile.CharacterUpgrade.Weapon2, profile.CharacterUpgrade.Weapon3];
        foreach (var weapon in weapons)
        {
            foreach (var upgrade in weapon?.Attributes ?? [])
            {
                var key = WeaponAttributeKeys.GetWeaponAttributeKey(weapon!.WeaponId, upgrade.AttributeName);
                if (upgrade.CurrentPoints > 0 && !attributes.Has(key))
                    attributes.InitializeAttribute(key, new GameplayAttributeValue((float)upgrade.GetMultiplier((int)upgrade.CurrentPoints), upgrade.CurrentPoints, upgrade.MaxPoints));
            }
        }
    }

    /// <summary>Gives a player object its attributes. Only the first call for an object has an effect.</summary>
    public void Inject(PlayerProfileItems items, SceneObject playerObject)
    {
        var attributes = Create(items);
        InsertWeaponUpgradeSkills(attributes, playerObject);
        playerObject.GetOrAddComponent<GameplayAttributesBehaviour>().Setup(attributes);
    }

    /// <summary>Converts a bot's items to those of a player profile. Unknown item ids are left out.</summary>
    public PlayerProfileItems ConvertProfileItems(BotProfileItems botItems)
    {
        var items = new PlayerProfileItems();
        foreach (var item in botItems.Items)
        {
            if (itemConfig.GetKeyById(item.Id) is { } key)
                items.Items.Add(new PlayerProfileItem { Key = key, Level = item.Level });
            else
                Log.Warning($"A bot has the item {item.Id}, which does not exist.");
        }

        return items;
    }

    private static void AddEffects(GameplayAttributes attributes, PlayerProfileItem item, IReadOnlyList<ConfigGameplayItem> effects)
    {
        foreach (var effect in effects)
        {
            var levels = effect.StatByLevel;
            if (levels.Count == 0)
                continue;

            var level = Math.Clamp(item.Level, 1, levels.Count);
            if (level != item.Level)
                Log.Warning($"The item {item.Key} has no level {item.Level}.");

            if (!attributes.Has(effect.Attribute))
                attributes.InitializeAttribute(effect.Attribute, new GameplayAttributeValue(effect.Base, (uint)level, (uint)levels.Count));

            attributes.ApplyOperation(effect.Operation, effect.Attribute, levels[level - 1]);
        }
    }
}
