using System.Text.Json;
using Game.Platform.Texts;

namespace Game.Platform.Assets;

/// <summary>All bundles that are published for a version of the program.</summary>
public sealed record AssetBundleCollection(IReadOnlyList<AssetBundleInfo> AssetBundlesInfo)
{
    public const string FileName = "assetbundlecollection.json";

    public AssetBundleInfo? FindGroup(string group) => AssetBundlesInfo.FirstOrDefault(info => info.Groups.Contains(group));

    /// <exception cref="InvalidDataException">It is no such list, or a dangerous one.</exception>
    public static AssetBundleCollection Read(string text)
    {
        try
        {
            var read = JsonText.Read<AssetBundleCollection>(text) ?? throw new InvalidDataException("There is no list.");
            return read.AssetBundlesInfo.FirstOrDefault(static info => !info.IsProper) is { } wrong
                ? throw new InvalidDataException($"The entry of \"{wrong.Name}\" makes no sense.")
                : read;
        }
        catch (JsonException exception)
        {
            throw new InvalidDataException("It is no list of bundles.", exception);
        }
    }
}
