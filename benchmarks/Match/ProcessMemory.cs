namespace Benchmarks.Match;

/// <summary>The memory of a process in megabytes, and the part that it does not share with other processes.</summary>
internal readonly record struct ProcessMemory(double Resident, double Own)
{
    public static ProcessMemory Of(int processId)
    {
        var sizes = File.ReadLines($"/proc/{processId}/smaps_rollup")
            .Select(static line => line.Split(':', StringSplitOptions.TrimEntries))
            .Where(static parts => parts.Length == 2)
            .ToDictionary(static parts => parts[0], static parts => int.Parse(parts[1].Split(' ')[0]) / 1024.0);
        return new ProcessMemory(sizes["Rss"], sizes["Private_Dirty"]);
    }

    public override string ToString() => $"{Resident,6:0.0} MB resident, {Own,6:0.0} MB its own";
}
