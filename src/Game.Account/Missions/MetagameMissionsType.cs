namespace Game.Account.Missions;

/// <summary>The types of missions.</summary>
public static class MetagameMissionsType
{
    public const string KillAnimals = "kill_animals";
    public const string KillAnimalsRound = "kill_animals_round";
    public const string KillGuards = "kill_guards";
    public const string KillGuardsRound = "kill_guards_round";
    public const string KillEnemiesInWater = "kill_enemies_in_water";
    public const string KillEnemiesInBush = "kill_enemies_player_in_bush";
    public const string KillEnemiesInRedZone = "kill_enemies_in_redzone";
    public const string KillAnimalsWithChar = "kill_animals_with_char";
    public const string KillCharWithChar = "kill_char_with_char";
    public const string StayStillRound = "stay_still_round";
    public const string MilesRan = "miles_ran";
    public const string MilesSwan = "miles_swan";
    public const string UseMedKits = "use_medkits";
    public const string UseMedKitsRound = "use_medkits_round";
    public const string WinRound = "win_round";
    public const string WinRoundWithMostKills = "win_round_with_most_kills";
    public const string WinRoundDuoMode = "win_round_duo_mode";
    public const string WinRoundRow = "win_round_row";
    public const string OpenFreeChest = "open_free_chest";
    public const string OpenMatchChest = "open_match_chest";
    public const string OpenMultipleChests = "open_multiple_chests";
    public const string PurchaseFreeOffer = "purchase_free_offer";
    public const string UpgradeChars = "upgrade_chars";
    public const string UpgradeItems = "upgrade_items";
    public const string PlayDuoMode = "play_duo_mode";
    public const string PlayTeamMode = "play_team_mode";
    public const string DrawItems = "draw_item_tokens";
    public const string JoinClan = "join_clan";
}
