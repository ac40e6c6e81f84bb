using Game.Platform.Assets;

namespace Thicket.Content;

/// <summary>Checks and packs content that is published after the release of the program.</summary>
internal static class PublishContent
{
    /// <param name="arguments">The source folder, with a folder for each bundle, and the target folder, whose files a web server must offer.</param>
    public static int Run(string[] arguments)
    {
        var folder = ContentFolder.Find(arguments.ElementAtOrDefault(0) ?? "published");
        var target = arguments.ElementAtOrDefault(1) ?? Path.Combine(folder, "..", "artifacts", "published");
        GameContent.IncludeTypes();
        using var runtime = new Runtime(new RuntimeOptions());
        using var scope = runtime.Enter();
        var problems = BundlePublisher.Write(folder, target);
        foreach (var problem in problems)
            Console.Error.WriteLine($"{folder}/{problem}");

        if (problems.Count == 0)
            Console.WriteLine($"Everything is in {Path.GetFullPath(target)}.");

        return problems.Count == 0 ? 0 : 1;
    }
}
