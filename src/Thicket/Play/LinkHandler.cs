using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.Versioning;
using System.Security;
using Microsoft.Win32;

namespace Thicket.Play;

/// <summary>Registers this program for invitation links (URL scheme handler) of this user, unless another program is registered.</summary>
internal static class LinkHandler
{
    private const string Scheme = "thicket";
    private const string DesktopFile = "thicket.desktop";
    private const string MimeType = $"x-scheme-handler/{Scheme}";
    private const string RuntimeVariable = "DOTNET_ROOT";

    private static readonly TimeSpan LongestAnswer = TimeSpan.FromSeconds(10);

    /// <summary>Takes a while at the first start on a system. Failures are ignored, because players can type invitation codes.</summary>
    public static void Register()
    {
        // Tests and tools run this code from other programs.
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

    /// <param name="folder">The folder of the user's own desktop entries.</param>
    /// <param name="ask">Runs xdg-mime. Returns none if the system has no such program.</param>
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

    /// <summary>Returns a desktop entry that appears in no menu.</summary>
    /// <param name="runtime">The folder of .NET, if the program would not find it by itself.</param>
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

    /// <summary>
    /// Quotes a word of a command only if necessary, because not every desktop
    /// understands quotes. They are escaped twice: for the command and for the file.
    /// </summary>
    private static string Quote(string word)
    {
        if (word.All(static letter => char.IsLetterOrDigit(letter) || "/._-+=:,@".Contains(letter, StringComparison.Ordinal)))
            return word;

        foreach (var special in (ReadOnlySpan<string>)["\\", "\"", "`", "$"])
            word = word.Replace(special, $"\\{special}", StringComparison.Ordinal);

        return $"\"{word.Replace("\\", @"\\", StringComparison.Ordinal).Replace("%", "%%", StringComparison.Ordinal)}\"";
    }

    /// <summary>Whether another copy of the game has registered and still exists.</summary>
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
            // The system has no desktop, and thus no links.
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

    /// <summary>Whether the registered program still exists. Assumed if the command does not name it clearly.</summary>
    [SupportedOSPlatform("windows")]
    private static bool IsTaken(RegistryKey root, string scheme)
    {
        using var open = root.OpenSubKey($@"{scheme}\shell\open\command");
        return open?.GetValue(null) is string { Length: > 0 } command && (!command.StartsWith('"') || File.Exists(command.Split('"')[1]));
    }
}
