using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.Versioning;
using System.Security;
using Microsoft.Win32;

namespace Thicket.Play;

/// <summary>Tells the system that this program opens invitations (URL scheme handler), unless another one does already. It concerns this user alone.</summary>
internal static class LinkHandler
{
    private const string Scheme = "thicket";
    private const string DesktopFile = "thicket.desktop";
    private const string MimeType = $"x-scheme-handler/{Scheme}";
    private const string RuntimeVariable = "DOTNET_ROOT";

    private static readonly TimeSpan LongestAnswer = TimeSpan.FromSeconds(10);

    /// <summary>Takes a while on a system that was never asked. Whatever goes wrong, players can type codes.</summary>
    public static void Register()
    {
        // Tests and tools run the same code from other programs.
        if (Environment.ProcessPath is not { } program || Path.GetFileNameWithoutExtension(program) != nameof(Thicket))
            return;

        try
        {
            if (OperatingSystem.IsWindows())
                RegisterInWindows(program);
            else if (OperatingSystem.IsLinux())
                RegisterOnDesktop(program, Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "applications"), AskDesktop);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or SecurityException or Win32Exception)
        {
            Log.Info($"Invitations do not open the game: {exception.Message}");
        }
    }

    /// <param name="folder">The user's own desktop entries.</param>
    /// <param name="ask">Runs xdg-mime; none where the system has no such thing.</param>
    internal static void RegisterOnDesktop(string program, string folder, Func<string[], string?> ask)
    {
        var file = Path.Combine(folder, DesktopFile);
        var known = File.Exists(file) ? File.ReadAllText(file) : "";
        var entry = Describe(program, Environment.GetEnvironmentVariable(RuntimeVariable) ?? "");
        if (known == entry || IsInUse(known) || ask(["query", "default", MimeType]) is not { } handler || (handler.Length > 0 && handler != DesktopFile))
            return;

        Directory.CreateDirectory(folder);
        File.WriteAllText(file, entry);
        ask(["default", DesktopFile, MimeType]);
    }

    /// <summary>A desktop entry that shows in no menu.</summary>
    /// <param name="runtime">Where .NET is, if the program would not find it by itself.</param>
    private static string Describe(string program, string runtime) =>
        $"""
        [Desktop Entry]
        Type=Application
        Name=Thicket
        NoDisplay=true
        TryExec={program.Replace("\\", @"\\", StringComparison.Ordinal)}
        Exec={(runtime.Length > 0 ? $"env {Quote($"{RuntimeVariable}={runtime}")} " : "")}{Quote(program)} %u
        MimeType={MimeType};

        """.ReplaceLineEndings("\n");

    /// <summary>Quotes a word of a command where it has to be, since not every desktop understands that. The quotes in it are escaped once for the command and once for the file.</summary>
    private static string Quote(string word)
    {
        if (word.All(static letter => char.IsLetterOrDigit(letter) || "/._-+=:,@".Contains(letter, StringComparison.Ordinal)))
            return word;

        foreach (var special in (ReadOnlySpan<string>)["\\", "\"", "`", "$"])
            word = word.Replace(special, $"\\{special}", StringComparison.Ordinal);

        return $"\"{word.Replace("\\", @"\\", StringComparison.Ordinal).Replace("%", "%%", StringComparison.Ordinal)}\"";
    }

    /// <summary>Another copy of the game has registered, and is still there.</summary>
    private static bool IsInUse(string entry) =>
        entry.Split('\n').FirstOrDefault(static line => line.StartsWith("TryExec=", StringComparison.Ordinal)) is { } line
        && File.Exists(line["TryExec=".Length..].Replace(@"\\", "\\", StringComparison.Ordinal));

    private static string? AskDesktop(string[] words)
    {
        var start = new ProcessStartInfo("xdg-mime", words) { RedirectStandardOutput = true, RedirectStandardError = true };
        try
        {
            using var process = Process.Start(start)!;
            process.ErrorDataReceived += static (_, _) => { };
            process.BeginErrorReadLine();
            var answer = process.StandardOutput.ReadToEndAsync();
            if (process.WaitForExit(LongestAnswer))
                return answer.Result.Trim();

            process.Kill();
            return null;
        }
        catch (Win32Exception)
        {
            // No desktop, no links.
            return null;
        }
    }

    [SupportedOSPlatform("windows")]
    private static void RegisterInWindows(string program)
    {
        const string own = $@"Software\Classes\{Scheme}";
        if (IsTaken(Registry.CurrentUser, own) || IsTaken(Registry.ClassesRoot, Scheme))
            return;

        using var scheme = Registry.CurrentUser.CreateSubKey(own);
        scheme.SetValue(null, "URL:Thicket");
        scheme.SetValue("URL Protocol", "");
        using var open = scheme.CreateSubKey(@"shell\open\command");
        open.SetValue(null, $"\"{program}\" \"%1\"");
    }

    /// <summary>A program opens such links that is still there, or one of which this cannot be said.</summary>
    [SupportedOSPlatform("windows")]
    private static bool IsTaken(RegistryKey root, string scheme)
    {
        using var open = root.OpenSubKey($@"{scheme}\shell\open\command");
        return open?.GetValue(null) is string { Length: > 0 } command && (!command.StartsWith('"') || File.Exists(command.Split('"')[1]));
    }
}
