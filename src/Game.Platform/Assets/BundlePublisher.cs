using System.Text;
using Game.Platform.Texts;

namespace Game.Platform.Assets;

/// <summary>Makes what a server has to offer for <see cref="AssetSystem"/>: a bundle of each folder, and the list of them.</summary>
public static partial class BundlePublisher
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <returns>What is wrong with the content; nothing is published then.</returns>
    public static IReadOnlyList<ContentProblem> Write(string folder, string target)
    {
        // What is published may refer to what players have already.
        _ = Assets.Main;
        var infos = new List<AssetBundleInfo>();
        foreach (var source in Directory.GetDirectories(folder).Order(StringComparer.Ordinal))
        {
            using var bundle = Assets.Open(source);
            if (bundle.Check() is { Count: > 0 } problems)
                return [.. problems.Select(problem => problem with { File = $"{Path.GetFileName(source)}/{problem.File}" })];

            var file = Path.Combine(target, Path.GetFileName(source) + ".engine3d");
            PackWriter.Write(source, file);
            infos.Add(AssetBundleInfo.Describe(file, [.. bundle.AssetNames.Where(name => bundle.Load<IAssetDataGroup>(name).Exists())]));
        }

        AtomicFile.Write(Path.Combine(target, AssetBundleCollection.FileName), file => file.Write(Encoding.UTF8.GetBytes(JsonText.Write(new AssetBundleCollection(infos), indented: true))));
        return [];
    }
}
