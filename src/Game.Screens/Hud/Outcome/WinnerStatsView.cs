/*
 * Turns the result of a match into texts and weapon pictures for binding. WinnerStatsView is
 * filled either by Setup, for players, or by SetupGuardWon; each sets all its properties, so
 * nothing remains from an earlier call. CharLevelAndNameView only holds two finished labels.
 */
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Screens.Hud;

/// <summary>A level beside a name.</summary>
public sealed partial class CharLevelAndNameView : UiBehaviour
{
    [Bind] public partial string Level { get; set; } = "";
    [Bind] public partial string CharName { get; set; } = "";

    public void Setup(string levelLabel, string nameLabel) => (Level, CharName) = (levelLabel, nameLabel);
}

/// <summary>The names of the winners. For a single winner also the level, the kills and the weapons.</summary>
public sealed partial class WinnerStatsView : UiBehaviour
{
    [Bind] public partial IReadOnlyList<string> Names { get; private set; } = [];
    [Bind] public partial string Subtitle { get; private set; } = "";
    [Bind] public partial string Level { get; private set; } = "";
    [Bind] public partial string Kills { get; private set; } = "";
    [Bind] public partial IReadOnlyList<Sprite> Weapons { get; private set; } = [];

    public void Setup(MatchFinishedStruct matchFinished)
    {
        // Null counts as no winners, which gives no names, the plural subtitle and no details.
        var winners = matchFinished.Winners ?? [];
        Names = [.. winners.Select(static winner => winner.PlayerName ?? "")];
        var isAlone = winners.Length == 1;
        Subtitle = Localize(isAlone ? "the_king_of_the_zoo" : "the_kings_of_the_zoo");
        // The stored level counts from zero, so 0 is shown as 1.
        Level = isAlone ? Localize("winner_level", winners[0].PlayerCharLevel + 1) : "";
        Kills = isAlone ? FormattableString.Invariant($"{winners[0].PlayerKills}") : "";
        Weapons = isAlone ? FindWeapons(winners[0]) : [];
    }

    public void SetupGuardWon()
    {
        Names = [Localize("char_details_guard_name")];
        Subtitle = Localize("guards_won");
        (Level, Kills, Weapons) = ("", "", []);
    }

    /// <summary>The weapons that the winner held at the end, in their rarities.</summary>
    private static IReadOnlyList<Sprite> FindWeapons(MatchFinishedPlayerStruct winner)
    {
        // The weapon categories come from the inventory on the character's controller template, as
        // the result itself holds only rarities.
        var character = GameCore.Config.Find<CharactersConfigObject>()!.GetCharacterByKey(winner.PlayerCharacterKey ?? "", 0);
        var inventory = character.Exists() && character.ControllerTemplate.Exists() ? character.ControllerTemplate.GetComponent<GameInventoryController>() : null;
        if (!inventory.Exists() || winner.WeaponsRarity is not { } rarities)
            return [];

        // The order must match that of the rarities, because Zip pairs them by index and stops at
        // the shorter list.
        InventorySlotType[] slots = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];
        // A rarity of 0 skips its slot: 2, 0, 3 gives pictures for the first and third weapon
        // only. Weapons without a picture are left out too.
        return
        [
            .. from held in slots.Zip(rarities)
               where held.Second != 0
               let weapon = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(held.First)).GetSpriteRarity((SkillRarity)held.Second)
               where weapon.Exists()
               select weapon,
        ];
    }
}
