using System.Text.Json;
using Game.Platform.Texts;

namespace Game.Platform.Assets;

/// <summary>All bundles that are published for a version of the program.</summary>
public sealed record AssetBundleCollection(IReadOnlyList<AssetBundleInfo> AssetBundlesInfo)
{
    public const string FileName = "assetbundlecollection.json";

    public AssetBundleInfo? FindGroup(string group) => AssetBundlesInfo.FirstOrDefault(info => info.Groups.Contains(group));

    /// <exception cref="InvalidDataException">The text is not a valid list, or contains unsafe names.</exception>
    public static AssetBundleCollection Read(string text)
    {
        try
        {
            if (JsonText.Read<AssetBundleCollection>(text) is not { AssetBundlesInfo: { } infos } read)
                throw new InvalidDataException("There is no list.");

            var wrong = infos.TakeWhile(static info => info is { IsProper: true }).Count();
            return wrong == infos.Count ? read : throw new InvalidDataException($"Entry {wrong + 1}, \"{infos[wrong]?.Name}\", makes no sense.");
        }
        catch (JsonException exception)
        {
            throw new InvalidDataException("It is no list of bundles.", exception);
        }
    }
}
