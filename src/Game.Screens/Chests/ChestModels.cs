using Engine.Sculpting;

namespace Game.Screens.Chests;

/// <summary>Finds the looks of chests. The server names their types; an unknown type gets the look of the plainest chest.</summary>
internal static class ChestModels
{
    private const string Plainest = "chest_0";

    public static Model FindChest(this AssetDatabase assets, string type) => assets.Load<Model>(IsKnown(type) && assets.Main.Contains(type) ? type : Plainest)!;

    public static string GetName(string type) => Localize(GetKey(type));

    /// <summary>The name of the chest in keys of pictures and texts.</summary>
    public static string GetKey(string type) => IsKnown(type) ? type : Plainest;

    private static bool IsKnown(string type) => type == "piggy_bank" || type.StartsWith("chest_", StringComparison.Ordinal);
}
