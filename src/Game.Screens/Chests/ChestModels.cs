using Engine.Sculpting;

namespace Game.Screens.Chests;

/// <summary>Finds what chests look like. Their types come from a server, and only ever choose among the chests of the game.</summary>
internal static class ChestModels
{
    private const string Plainest = "chest_0";

    public static Model FindChest(this AssetDatabase assets, string type) => assets.Load<Model>(IsKnown(type) && assets.Main.Contains(type) ? type : Plainest)!;

    public static string GetName(string type) => Localize(GetKey(type));

    /// <summary>By which pictures and texts know a chest.</summary>
    public static string GetKey(string type) => IsKnown(type) ? type : Plainest;

    private static bool IsKnown(string type) => type == "piggy_bank" || type.StartsWith("chest_", StringComparison.Ordinal);
}
