using System.Diagnostics;

namespace Thicket.Tests;

/// <summary>The program as somebody starts it, who has all that belongs to him in one folder.</summary>
internal static class StartedProgram
{
    /// <param name="home">His folder; it works there.</param>
    /// <param name="arguments">What he types behind its name.</param>
    public static Process In(DirectoryInfo home, string arguments)
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Thicket"), arguments)
        {
            WorkingDirectory = home.FullName,
            RedirectStandardError = true,
        };
        start.Environment["XDG_DATA_HOME"] = home.FullName;
        return Process.Start(start)!;
    }
}
