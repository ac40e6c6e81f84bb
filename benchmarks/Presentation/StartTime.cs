/*
 * Measures the built game from outside, by running it as a child process and reading the figures
 * that it prints. Run discards one start, summarises five more that use the same data folder, then
 * takes the memory of a process that only shows the menu, and finally measures a start with an
 * empty folder. Measure and MeasurePicture both launch through Start, which points the game to the
 * given folder.
 */
using System.Diagnostics;
using System.Globalization;

namespace Benchmarks.Presentation;

/// <summary>
/// Starts the built game with its server inside, as players do, and prints the waiting time, and the memory that home needs besides its
/// picture.
/// </summary>
internal static class StartTime
{
    /// <summary>
    /// An odd number, so that index Starts / 2, here 2 of 0 to 4, is the true median of the sorted
    /// amounts.
    /// </summary>
    private const int Starts = 5;
    private const int SecondsToSettle = 10;

    public static int Run()
    {
        if (FindProgram() is not { } program)
        {
            Console.Error.WriteLine("The game is not built yet: ./play --help");
            return 1;
        }

        // The first start is not measured, because it fills caches and creates the account.
        var folder = Directory.CreateTempSubdirectory("start");
        Measure(program, folder.FullName);
        var starts = Enumerable.Range(0, Starts).Select(_ => Measure(program, folder.FullName)).ToArray();
        // The names come from the first measured start. The others must print the same ones, or
        // the lookup throws.
        foreach (var what in starts[0].Keys)
        {
            var amounts = starts.Select(start => start[what]).Order().ToArray();
            Console.WriteLine(FormattableString.Invariant($"{what,-14} {amounts[Starts / 2],8:0.00}   ({amounts[0]:0.00} to {amounts[^1]:0.00})"));
        }

        Console.WriteLine(FormattableString.Invariant($"{"picture alone",-14} {MeasurePicture(program, folder.FullName),8:0.00}"));
        Console.WriteLine("Somebody who has never played:");
        // Lies inside the temporary folder, so the deletion below removes it too.
        var fresh = folder.CreateSubdirectory("newcomer").FullName;
        foreach (var (what, amount) in Measure(program, fresh, "newcomer"))
            Console.WriteLine(FormattableString.Invariant($"{what,-14} {amount,8:0.00}"));

        folder.Delete(recursive: true);
        return 0;
    }

    private static string? FindProgram()
    {
        // Climbs from the benchmark's own folder to the root of the drive, and takes the first
        // folder that contains a release build.
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            var program = Path.Combine(folder.FullName, "src", "Thicket", "bin", "Release", "net10.0", OperatingSystem.IsWindows() ? "Thicket.exe" : "Thicket");
            if (File.Exists(program))
                return program;
        }

        return null;
    }

    private static Dictionary<string, double> Measure(string program, string folder, params string[] player)
    {
        using var game = Start(program, folder, ["time", .. player]);
        // Reads to the end before waiting for the exit. The other way round, a game that fills the
        // pipe would block, and neither process would go on.
        var lines = game.StandardOutput.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        game.WaitForExit();
        // A line such as "home: 1.25" becomes the key "home" with 1.25. Each line must have this
        // form, and a repeated name throws.
        return lines.Select(static line => line.Split(": ")).ToDictionary(static words => words[0], static words => double.Parse(words[1], CultureInfo.InvariantCulture));
    }

    private static double MeasurePicture(string program, string folder)
    {
        using var view = Start(program, folder, "view", "MainMenuView");
        // The view stays open until it is killed, so its memory is read after a fixed wait, while
        // the process is still alive.
        Thread.Sleep(TimeSpan.FromSeconds(SecondsToSettle));
        view.Refresh();
        var megabytes = view.WorkingSet64 / 1e6;
        view.Kill();
        return megabytes;
    }

    /// <summary>Starts the game without a display and with settings of its own.</summary>
    private static Process Start(string program, string folder, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["XDG_DATA_HOME"] = folder;
        start.Environment.Remove("DISPLAY");
        start.Environment.Remove("WAYLAND_DISPLAY");
        var process = Process.Start(start)!;
        // Drains the error stream without using it, because a full pipe would stop the game.
        process.BeginErrorReadLine();
        return process;
    }
}
