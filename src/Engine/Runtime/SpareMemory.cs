using System.Globalization;
using System.Runtime;
using System.Runtime.InteropServices;
using Engine.Ui;

namespace Engine;

/// <summary>Gives back to the machine what the program needs no more, and would keep for later.</summary>
public static partial class SpareMemory
{
    private const int DontNeed = 4;

    /// <summary>Names of the allocator's settings.</summary>
    private const int OwnBlockThreshold = -3, MostArenas = -8;

    /// <summary>In bytes; nearly all pictures are larger.</summary>
    private const int LargeBlock = 128 * 1024;

    /// <summary>In bytes, with some to spare; what a start needs beyond that is collected as ever.</summary>
    private const long GarbageOfStart = 112L << 20, LargeGarbageOfStart = 16L << 20;

    /// <summary>By then nothing is left of the scene before, and nothing is made ready yet for the screens that may follow.</summary>
    private const double SecondsToDisappear = 1;

    /// <summary>By then what greets the player has found all that was left for it; later, copies of what was collected have left the graphics device.</summary>
    private const double SecondsToSettle = 5;

    /// <summary>Lets libraries give large blocks back to the machine as soon as they free them, instead of leaving gaps that fewer and fewer others fit into. Has to come before they take any.</summary>
    public static void AvoidGaps()
    {
        if (!OperatingSystem.IsLinux())
            return;

        // What threads free stays with them, so that fewer shall have memory of their own.
        Set(OwnBlockThreshold, LargeBlock);
        Set(MostArenas, 4);
    }

    /// <summary>Has the start go on without a pause for each few megabytes of its garbage; the first collection that anybody asks for ends that.</summary>
    public static void PutOffCollection()
    {
        // Whoever starts the game twice in one program has put it off already.
        if (GCSettings.LatencyMode == GCLatencyMode.NoGCRegion)
            return;

        try
        {
            GC.TryStartNoGCRegion(GarbageOfStart + LargeGarbageOfStart, LargeGarbageOfStart);
        }
        catch (ArgumentOutOfRangeException)
        {
            // Where memory is scarce, garbage is collected as ever.
        }
    }

    /// <summary>Lets go of what only the start has needed, which is more than the first screens will need for long.</summary>
    public static async Task ReleaseStart()
    {
        var runtime = Runtime.Current;
        runtime.Get<AssetDatabase>().LetGoOfLargeParts();
        runtime.Get<DrawnPictures>().LetGo();
        // What is shown takes up its own again.
        await GameTask.NextFrame();
        await GameTask.NextFrame();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        await Task.Run(static () =>
        {
            ReleaseFiles();
            Trim();
        });
    }

    /// <summary>Does what the player does not notice, while he goes on.</summary>
    public static async Task ReleaseUnnoticed()
    {
        // What goes away may have been drawn once more; what is shown now takes up its own again with the next frame.
        await GameTask.Delay(SecondsToDisappear, Clock.Unscaled);
        Runtime.Current.Get<AssetDatabase>().LetGoOfLargeParts();
        Runtime.Current.Get<DrawnPictures>().LetGoOfOld();
        await GameTask.Delay(SecondsToSettle, Clock.Unscaled);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        await GameTask.Delay(SecondsToSettle, Clock.Unscaled);
        await Task.Run(Trim);
    }

    /// <summary>Gives back what libraries have freed. Any thread may do that.</summary>
    public static void Trim()
    {
        if (OperatingSystem.IsLinux())
            Trim(0);
    }

    /// <summary>Does all that can be done, during which the program stands still.</summary>
    public static void Release()
    {
        ReleaseFiles();

        // Parsed files are given up at the second collection during which nobody asked for them, and freed by the next.
        for (var i = 0; i < 3; i++)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            GC.WaitForPendingFinalizers();
        }

        Trim();
    }

    /// <summary>Lets go of the code and data of files that only the start has read; what is read again comes back by itself.</summary>
    private static void ReleaseFiles()
    {
        if (!OperatingSystem.IsLinux())
            return;

        var (start, end) = (0UL, 0UL);
        foreach (var line in File.ReadLines("/proc/self/smaps"))
        {
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words[0][^1] != ':')
            {
                // Address, rights, offset, device, inode and path: only what nobody may write holds nothing but its file.
                var isFile = words.Length > 5 && words[1][1] == '-' && words[5][0] == '/' && !IsMemory(words[5]);
                var border = words[0].IndexOf('-');
                (start, end) = isFile ? (Hex(words[0][..border]), Hex(words[0][(border + 1)..])) : default;
            }
            else if (words[0] == "Anonymous:" && words[1] == "0" && start != end)
            {
                Advise((nuint)start, (nuint)(end - start), DontNeed);
            }
        }

        // A device may not bring back what it had there.
        static bool IsMemory(string path) => path.StartsWith("/memfd:", StringComparison.Ordinal) || path.StartsWith("/dev/", StringComparison.Ordinal);

        static ulong Hex(string text) => ulong.Parse(text, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int Set(int name, int value);

    [LibraryImport("libc", EntryPoint = "madvise")]
    private static partial int Advise(nuint start, nuint length, int advice);
}
