using System.Diagnostics;

namespace Thicket.Tests;

/// <summary>Starts the game as its users do, with all user files in one folder.</summary>
internal static class StartedProgram
{
    /// <param name="home">The user's folder, which is also the working directory.</param>
    /// <param name="arguments">The command line after the program's name.</param>
    /// <param name="settings">Environment variables, as "NAME=value".</param>
    public static Process In(DirectoryInfo home, string arguments, params string[] settings)
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Thicket"), arguments)
        {
            WorkingDirectory = home.FullName,
            RedirectStandardError = true,
        };
        start.Environment["XDG_DATA_HOME"] = home.FullName;
        foreach (var setting in settings)
            start.Environment[setting.Split('=')[0]] = setting.Split('=')[1];

        return Process.Start(start)!;
    }
}
