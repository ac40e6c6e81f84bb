/*
 * Compares a start from loose XML files with a start from one packed file of the same content.
 * Write creates the files and then packs them, and both benchmarks go through Start, which builds
 * a new runtime on each call so that opening the content is measured too.
 */
using BenchmarkDotNet.Attributes;
using Game.Screens.Hud;

namespace Benchmarks.Assets;

/// <summary>Opens 5,000 content files and loads the first 100, as at the start of the game.</summary>
public class ContentStartBenchmark
{
    private readonly string _folder = Directory.CreateTempSubdirectory("content").FullName;

    private string Packed => _folder + ".bundle";

    [GlobalSetup]
    public void Write()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        for (var i = 0; i < 5000; i++)
        {
            // Each of the 50 groups gets 100 files. The graphs that Start loads, 0 to 99, are
            // spread over all groups, two in each: Graph0 and Graph50 lie in group0.
            var folder = Directory.CreateDirectory(Path.Combine(_folder, $"group{i % 50}"));
            File.WriteAllText(Path.Combine(folder.FullName, $"Graph{i}.xml"), """
                <AbilityGraph>
                  <nodes>
                    <DelayNode seconds="1.5" next="1, 2" amount.default="3"/>
                    <EffectNode effect="Splash" next="2" amount.sources="0"/>
                    <EffectNode effect="Splash" next="3"/>
                  </nodes>
                </AbilityGraph>
                """);
        }

        PackWriter.Write(_folder, Packed);
    }

    [GlobalCleanup]
    public void Delete()
    {
        Directory.Delete(_folder, recursive: true);
        File.Delete(Packed);
    }

    [Benchmark]
    public int OpenFolder() => Start(_folder);

    [Benchmark]
    public int OpenPack() => Start(Packed);

    private static int Start(string content)
    {
        using var runtime = new Runtime(new RuntimeOptions { ContentFolder = content });
        using var scope = runtime.Enter();
        var nodes = 0;
        for (var i = 0; i < 100; i++)
            nodes += Runtime.Current.Get<AssetDatabase>().Load<AbilityGraph>($"Graph{i}")!.Nodes.Count;

        // Three nodes per graph make 300; returning the sum keeps the loads from being optimised
        // away.
        return nodes;
    }
}
