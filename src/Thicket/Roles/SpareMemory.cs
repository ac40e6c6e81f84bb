using System.Runtime;
using System.Runtime.InteropServices;

namespace Thicket.Roles;

/// <summary>Gives back to the machine what loading needed and a running match does not.</summary>
internal static partial class SpareMemory
{
    public static void Release()
    {
        // Parsed files are given up at the second collection during which nobody asked for them, and freed by the next.
        for (var i = 0; i < 3; i++)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            GC.WaitForPendingFinalizers();
        }

        if (OperatingSystem.IsLinux())
            Trim(0);
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);
}
