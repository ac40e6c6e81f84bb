namespace Game.Account.Chests;

public static class ChestNames
{
    /// <summary>What the settings of advertisements call a kind of chest.</summary>
    public static string GetChestName(string chestType) => chestType switch
    {
        "chest_1" => "BronzeToolbox",
        "chest_2" => "SilverToolbox",
        "chest_3" => "GoldCrate",
        "chest_4" => "GoldToolbox",
        _ => "UnknownCrate",
    };
}
