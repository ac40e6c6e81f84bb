/*
 * Measures taking an object from two kinds of pool and giving it back, and finding objects by tag.
 * Fill enters the runtime for the whole run and builds both pools from one template. The pool
 * benchmarks return what they take, so each call finds the pools as the last one left them.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Game.Match.Pools;
using Game.Platform.Objects;
using Game.Platform.Pools;

namespace Benchmarks.Foundation;

/// <summary>Operations on pooled objects that a match performs many times per second.</summary>
[MemoryDiagnoser]
public class SceneObjectBenchmark
{
    private readonly Runtime _runtime = new();
    private ComponentPool<SceneObjectContainerElement> _components = null!;
    private GameComponentPool<SceneObjectContainerElement> _matchObjects = null!;

    [GlobalSetup]
    public void Fill()
    {
        _runtime.Enter();
        var template = SceneObject.CreateTemplate("Trap");
        // Tag and element are set before the pools are made from the template; TagLookup searches
        // for this tag.
        template.Tag = "Trap";
        var element = template.AddComponent<SceneObjectContainerElement>();
        _components = new ComponentPool<SceneObjectContainerElement>(element);
        _components.Allocate(10);
        _matchObjects = new GameComponentPool<SceneObjectContainerElement>(template, 10);
        // These five are not returned, so MatchPoolRound works on a pool that is partly in use.
        for (var i = 0; i < 5; i++)
            _matchObjects.GetNextAvailable();
    }

    [Benchmark]
    public void ComponentPoolRound() => _components.Add(_components.Get(Vector3.One, Quaternion.Identity));

    [Benchmark]
    public void MatchPoolRound() => _matchObjects.Return(_matchObjects.GetNextAvailable(Vector3.One));

    /// <summary>
    /// Reads a property of each object found, so that the walk over the result is measured along
    /// with the lookup.
    /// </summary>
    [Benchmark]
    public int TagLookup()
    {
        var layers = 0;
        var traps = SceneObjectContainer.GetSceneObjectsWithTag("Trap");
        for (var i = 0; i < traps.Count; i++)
            layers += traps[i].Layer;

        return layers;
    }
}
