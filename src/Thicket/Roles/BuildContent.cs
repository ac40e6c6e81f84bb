using System.Diagnostics;

namespace Thicket.Roles;

/// <summary>Checks all content and packs it into one file that opens at once.</summary>
internal static partial class BuildContent
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <param name="arguments">The folder and the file to write; by default the program's content and a file beside it.</param>
    public static int Run(string[] arguments)
    {
        var clock = Stopwatch.StartNew();
        var folder = ContentFolder.Find(arguments.ElementAtOrDefault(0) ?? "content");
        var target = arguments.ElementAtOrDefault(1) ?? folder + ".bundle";
        GameContent.IncludeTypes();
        using var runtime = new Runtime(new RuntimeOptions { ContentFolder = folder });
        using var scope = runtime.Enter();
        string[] problems = [.. Assets.Main.Check().Select(static problem => $"{problem}"), .. LocalMetagame.FindMistakes()];
        foreach (var problem in problems)
            Console.Error.WriteLine($"{folder}/{problem}");

        if (problems.Length > 0)
            return 1;

        var count = PackWriter.Write(folder, target);
        Console.WriteLine($"{count} files, {new FileInfo(target).Length / 1024:N0} kB in {target}, {clock.Elapsed.TotalSeconds:0.0} s");
        return 0;
    }
}
