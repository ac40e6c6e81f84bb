using System.Diagnostics;
using Game.Account.Configuration;
using Game.Match.Configuration;
using Thicket.Serve;

namespace Thicket.Content;

/// <summary>Checks all content and packs it into one file, which opens faster than a folder.</summary>
internal static partial class BuildContent
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <param name="arguments">The source folder and the target file. By default the program's content, and a file beside it.</param>
    public static int Run(string[] arguments)
    {
        var clock = Stopwatch.StartNew();
        var folder = ContentFolder.Find(arguments.ElementAtOrDefault(0) ?? "content");
        var target = arguments.ElementAtOrDefault(1) ?? folder + ".bundle";
        GameContent.IncludeTypes();
        using var runtime = new Runtime(new RuntimeOptions { ContentFolder = folder });
        using var scope = runtime.Enter();
        var problems = FindProblems();
        foreach (var problem in problems)
            Console.Error.WriteLine($"{folder}/{problem}");

        if (problems.Count > 0)
            return 1;

        var count = PackWriter.Write(folder, target);
        Console.WriteLine($"{count} files, {new FileInfo(target).Length / 1024:N0} kB in {target}, {clock.Elapsed.TotalSeconds:0.0} s");
        return 0;
    }

    /// <summary>Returns the mistakes in the content of this program, each with its file and line.</summary>
    internal static IReadOnlyList<string> FindProblems()
    {
        string[] broken = [.. Assets.Main.Check().Select(static problem => $"{problem}")];
        if (!UnlistedContent.CanFind)
            return broken;

        try
        {
            return [.. broken.Concat(UnlistedContent.Find()).Concat(LocalMetagame.FindMistakes()).Concat(FindStrangers()).Distinct()];
        }
        catch (EditedJsonException exception)
        {
            // Without a valid list of animals, nothing else can be checked.
            return [.. broken, exception.Message];
        }
    }

    private static IReadOnlyList<string> FindStrangers()
    {
        try
        {
            return [.. LocalMetagameConfigClient.FindStrangers(), .. ItemCheck.Find()];
        }
        catch (EditedJsonException exception)
        {
            // Mostly, the invalid file has already been reported in the same words.
            return exception.Message.Split(Environment.NewLine);
        }
    }
}
