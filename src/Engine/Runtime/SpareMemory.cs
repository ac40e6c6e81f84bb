using System.Globalization;
using System.Runtime;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Ui;

namespace Engine;

/// <summary>Returns memory to the operating system that the program no longer needs but would keep for later use.</summary>
public static partial class SpareMemory
{
    /// <summary>Numbers of madvise: MADV_DONTNEED, MADV_HUGEPAGE and MADV_NOHUGEPAGE.</summary>
    private const int DontNeed = 4, LargePages = 14, SmallPages = 15;

    private const int LargePage = 2 << 20;

    /// <summary>Parameter numbers of mallopt: M_TRIM_THRESHOLD, M_MMAP_THRESHOLD and M_ARENA_MAX.</summary>
    private const int SpareEnd = -1, OwnBlockThreshold = -3, MostArenas = -8;

    /// <summary>Blocks of this size in bytes or more are returned to the system when they are freed; nearly all pictures are larger.</summary>
    private const int LargeBlock = 128 * 1024;

    /// <summary>
    /// Bytes that the program may allocate at its start before garbage is collected, with some reserve: in small objects, and in large
    /// ones.
    /// </summary>
    private const long GarbageOfStart = 112L << 20, LargeGarbageOfStart = 32L << 20;

    /// <summary>Seconds after which the previous scene is unloaded, and resources for later screens are not being prepared yet.</summary>
    private const double SecondsToDisappear = 1;

    /// <summary>
    /// Seconds between the steps of the release: after the first wait, the new screen uses again the released resources that it needs;
    /// after the second, the graphics device has dropped its copies of the collected ones.
    /// </summary>
    private const double SecondsToSettle = 5;

    /// <summary>Whether the C library lets programs adjust its heap: glibc does, and musl does not.</summary>
    private static readonly bool HasAdjustableHeap = OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "mallopt", out _);

    /// <summary>The address of the first object that the start created, rounded down to a large page; 0 before the start.</summary>
    private static nuint _heapOfStart;

    /// <summary>
    /// Makes native libraries return memory to the system, of which they would otherwise keep much. Must be called before these libraries
    /// allocate.
    /// </summary>
    /// <remarks>After <see cref="HurryStart"/>, they keep large blocks until <see cref="ReleaseStart"/>, as they soon use them again.</remarks>
    public static void AvoidGaps()
    {
        // Each arena keeps the memory that its threads free, so there should be few arenas.
        Set(MostArenas, 4);
        if (_heapOfStart == 0)
            Set(OwnBlockThreshold, LargeBlock);
    }

    /// <summary>
    /// Lets the start of the game use memory as fast as possible. Without it, garbage collection pauses every few megabytes, and the system
    /// provides tens of thousands of small pages one by one. The first explicit collection ends the delay of collections.
    /// </summary>
    public static void HurryStart()
    {
        // In a process that starts the game twice, the delay is already active.
        if (GCSettings.LatencyMode == GCLatencyMode.NoGCRegion)
            return;

        try
        {
            GC.TryStartNoGCRegion(GarbageOfStart + LargeGarbageOfStart, LargeGarbageOfStart);
            if (OperatingSystem.IsLinux())
                UseLargePages();
        }
        catch (ArgumentOutOfRangeException)
        {
            // There is not enough memory for the delay; garbage is collected as usual.
        }
    }

    /// <summary>Releases memory that only the start of the program needed, which is more than the first screens need for long.</summary>
    public static async Task ReleaseStart()
    {
        var runtime = Runtime.Current;
        runtime.Get<AssetDatabase>().LetGoOfLargeParts();
        runtime.Get<DrawnPictures>().LetGo();
        ParsedFiles.Clear();

        // In these frames, the visible objects use their resources again, which keeps them from being collected.
        await GameTask.NextFrame();
        await GameTask.NextFrame();
        EndHurry();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        await Task.Run(static () =>
        {
            ReleaseFiles();
            GC.WaitForPendingFinalizers();
            Trim();
        });
    }

    /// <summary>Releases memory in the background, without pauses that the player would notice.</summary>
    public static async Task ReleaseUnnoticed()
    {
        // The old scene may be drawn once more before it is unloaded; visible objects use their resources again in the next frame.
        await GameTask.Delay(SecondsToDisappear, Clock.Unscaled);
        Runtime.Current.Get<AssetDatabase>().LetGoOfLargeParts();
        Runtime.Current.Get<DrawnPictures>().LetGoOfOld();
        await GameTask.Delay(SecondsToSettle, Clock.Unscaled);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        await GameTask.Delay(SecondsToSettle, Clock.Unscaled);
        await Task.Run(Trim);
    }

    /// <summary>Returns memory to the system that native libraries have freed. Callable from any thread.</summary>
    public static void Trim()
    {
        if (HasAdjustableHeap)
            TrimHeap(0);
    }

    /// <summary>Releases as much memory as possible; the program is blocked meanwhile.</summary>
    public static void Release()
    {
        ReleaseFiles();
        ParsedFiles.Clear();

        // What finalisers release is only free after another collection.
        for (var i = 0; i < 2; i++)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            GC.WaitForPendingFinalizers();
        }

        Trim();
    }

    private static unsafe void UseLargePages()
    {
        // The objects of the start lie behind this one.
        var first = new object();
        _heapOfStart = *(nuint*)Unsafe.AsPointer(ref first) / LargePage * LargePage;
        Advise(_heapOfStart, (nuint)GarbageOfStart, LargePages);
    }

    private static void EndHurry()
    {
        if (_heapOfStart == 0)
            return;

        Advise(_heapOfStart, (nuint)GarbageOfStart, SmallPages);
        Set(OwnBlockThreshold, LargeBlock);

        // While large blocks lay in the heap, it has learned to keep megabytes free at its end.
        Set(SpareEnd, LargeBlock);
    }

    /// <summary>Releases the pages of code that only the start has used; the system reads them again when needed.</summary>
    /// <remarks>
    /// Other threads open and close files meanwhile, such as fonts and drivers. Their addresses may then belong to new memory, whose content would be
    /// lost. So this releases only what stays where it is: assemblies, which are never unloaded, and libraries, as long as there is a handle to them.
    /// </remarks>
    private static void ReleaseFiles()
    {
        if (!OperatingSystem.IsLinux())
            return;

        var assemblies = AppDomain.CurrentDomain.GetAssemblies().Where(static assembly => assembly is { IsDynamic: false, IsCollectible: false });
        var code = assemblies.Select(static assembly => assembly.Location).ToHashSet();
        var libraries = new List<nint>();
        foreach (var path in File.ReadLines("/proc/self/maps").Select(PathOf).Where(static path => path.Contains(".so", StringComparison.Ordinal)).Distinct().ToArray())
        {
            if (!NativeLibrary.TryLoad(path, out var library))
                continue;

            libraries.Add(library);
            code.Add(path);
        }

        Release(code);
        libraries.ForEach(NativeLibrary.Free);
    }

    /// <summary>Releases the pages of these files.</summary>
    private static void Release(HashSet<string> files)
    {
        var (start, end) = (0UL, 0UL);
        foreach (var line in File.ReadLines("/proc/self/smaps"))
        {
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words[0][^1] != ':')
            {
                // Fields: address, permissions, offset, device, inode, path. Only mappings without write permission can be read again from
                // their file.
                var border = words[0].IndexOf('-');
                (start, end) = words[1][1] == '-' && files.Contains(PathOf(line)) ? (Hex(words[0][..border]), Hex(words[0][(border + 1)..])) : default;
            }
            else if (words[0] == "Anonymous:" && words[1] == "0" && start != end)
            {
                Advise((nuint)start, (nuint)(end - start), DontNeed);
            }
        }

        static ulong Hex(string text) => ulong.Parse(text, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
    }

    /// <summary>The file of a mapping; empty for memory without one.</summary>
    private static string PathOf(string line) => line.IndexOf('/') is >= 0 and var start ? line[start..] : "";

    private static void Set(int name, int value)
    {
        if (HasAdjustableHeap)
            AdjustHeap(name, value);
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int TrimHeap(nuint kept);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int AdjustHeap(int name, int value);

    [LibraryImport("libc", EntryPoint = "madvise")]
    private static partial int Advise(nuint start, nuint length, int advice);
}
