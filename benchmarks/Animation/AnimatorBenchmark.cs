/*
 * Measures one frame of a runtime that holds 30 animated models. Setup loads them inside the
 * runtime's scope and gives them one shared controller; Frame enters the same runtime again,
 * restarts the shot on some calls and advances by a sixtieth of a second.
 */
using BenchmarkDotNet.Attributes;
using Engine.Animation;
using Engine.Sculpting;

namespace Benchmarks.Animation;

/// <summary>The animation phase of 30 animals that run, aim and shoot, with swinging ears and tails.</summary>
[MemoryDiagnoser]
public class AnimatorBenchmark
{
    private readonly List<Animator> _animators = [];
    private Runtime _runtime = null!;
    private int _frame;

    [GlobalSetup]
    public void Setup()
    {
        _runtime = new Runtime();
        using var scope = _runtime.Enter();
        string[] animals = ["Lion", "Elephant", "Frog", "Crocodile", "Fox", "Penguin", "Rhino", "Owl"];
        var controller = Runtime.Current.Get<AssetDatabase>().Load<AnimatorController>("Animal");
        for (var i = 0; i < 30; i++)
        {
            // The index wraps around the eight names, so of the 30 animals the first six kinds
            // appear four times and the last two three times.
            var animator = Runtime.Current.Get<AssetDatabase>().Load<Model>(animals[i % animals.Length])!.Create().AddComponent<Animator>();
            animator.Controller = controller;
            animator.SetFloat("Vertical", 0.8f);
            animator.SetInteger("Weapon", 1);
            animator.AddComponent<SpringBones>();
            _animators.Add(animator);
        }
    }

    [GlobalCleanup]
    public void Cleanup() => _runtime.Dispose();

    [Benchmark]
    public void Frame()
    {
        using var scope = _runtime.Enter();
        // The counter runs on across calls, so a shot starts at frames 0, 20, 40 and so on, three
        // times per simulated second.
        if (_frame++ % 20 == 0)
        {
            foreach (var animator in _animators)
                animator.Play("FirstWeapon", animator.GetLayerIndex("Shooting"), 0);
        }

        _runtime.Frame(1 / 60.0);
    }
}
