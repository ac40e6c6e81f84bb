using System.Text;
using Game.Platform.Texts;

namespace Game.Platform.Assets;

/// <summary>Creates the files that a server offers to <see cref="AssetSystem"/>: a bundle for each folder, and the list of them.</summary>
public static partial class BundlePublisher
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <returns>The problems in the content. If there are any, nothing is published.</returns>
    public static IReadOnlyList<ContentProblem> Write(string folder, string target)
    {
        // Loads the program's own content, to which published bundles may refer.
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
