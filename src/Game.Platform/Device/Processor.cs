/*
 * Takes the name and speed from the first matching lines of a system file, and the name from an
 * environment variable if no line has it.
 */
using System.Globalization;

namespace Game.Platform.Device;

/// <summary>The processor, as the operating system describes it.</summary>
/// <param name="Megahertz">0 if it is unknown.</param>
public sealed record Processor(string Name, int Megahertz)
{
    private const string File = "/proc/cpuinfo";

    public static Processor Read()
    {
        var lines = System.IO.File.Exists(File) ? System.IO.File.ReadAllLines(File) : [];
        var name = Find("model name") ?? Environment.GetEnvironmentVariable("PROCESSOR_IDENTIFIER") ?? "";
        return new Processor(name, double.TryParse(Find("cpu MHz"), CultureInfo.InvariantCulture, out var speed) ? (int)speed : 0);

        // For "cpu MHz : 2400.5" the part after the first colon is "2400.5", which Read cuts to
        // 2400.
        string? Find(string fact) => Array.Find(lines, line => line.StartsWith(fact, StringComparison.Ordinal))?.Split(':', 2)[^1].Trim();
    }
}
