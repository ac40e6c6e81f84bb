namespace Game.Account.Chests;

public static class ChestNames
{
    /// <summary>The name of a chest type in the settings of ads.</summary>
    public static string GetChestName(string chestType) => chestType switch
    {
        "chest_1" => "BronzeToolbox",
        "chest_2" => "SilverToolbox",
        "chest_3" => "GoldCrate",
        "chest_4" => "GoldToolbox",
        _ => "UnknownCrate",
    };
}
