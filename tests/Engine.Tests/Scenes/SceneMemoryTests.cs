/*
 * Checks that an unloaded scene leaves no references behind that would keep its objects in memory.
 * Play fills a scene with many kinds of components, runs it, records traces of its objects and
 * unloads it; the test then asks the traces whether the objects are gone. The objects are
 * deliberately tied to things that outlive the scene, such as tweens, routines, services and the
 * input selection.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Particles;
using Engine.Physics;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Tests.Scenes;

/// <summary>The game plays match after match, so the memory of each scene must be freed at its end.</summary>
public sealed partial class SceneMemoryTests : RuntimeTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NothingHoldsOnToAnUnloadedScene(bool isDrawn)
    {
        // The second case repeats the whole run with a render device set, so references held on
        // the drawing side are covered as well.
        if (isDrawn)
            Runtime.Set<IRenderDevice>(new NullRenderDevice());

        var traces = new ObjectTraces();
        Play(traces);
        traces.AssertGone(Runtime);
        Assert.Empty(Logged);
    }

    /// <summary>
    /// The locals that refer to the scene end with this method, before the traces are checked. Held
    /// in the test itself, they could keep the scene reachable.
    /// </summary>
    private void Play(ObjectTraces traces)
    {
        var scenes = Runtime.Scenes;
        var (before, arena) = (scenes.Active, scenes.Create("Arena"));
        scenes.SetActive(arena);
        Fill();
        Frames(2);
        traces.Take(Runtime);
        // Destroyed before the unload, but after the traces were taken, so an object that ends
        // earlier than its scene is checked too.
        Runtime.Scenes.FindObject("Child")!.Destroy();
        Frames(2);
        scenes.SetActive(before);
        scenes.Unload(arena);
        Frames(2);
    }

    /// <summary>
    /// The tweens last 100 seconds, one is paused and one loops without end, while Play runs six
    /// frames, a tenth of a second. They are therefore unfinished when the scene goes.
    /// </summary>
    private static void Fill()
    {
        var moved = Make<BoxCollider>();
        moved.Transform.TweenMove(Vector3.One, 100);
        moved.Transform.TweenScale(Vector3.One, 100).Pause();
        Tween.Sequence().Append(moved.Transform.TweenMove(Vector3.One, 100)).Loops(-1);
        Runtime.Current.Get<AudioSystem>().SetParameter("Heat", 1, moved);
        _ = new SceneObject("Child", moved);
        Make<SphereCollider, Rigidbody>();
        Make<Trigger, SphereCollider>().GetComponent<SphereCollider>()!.IsTrigger = true;
        Make<Animator>();
        Make<ClipPlayer>();
        Make<SpringBones>();
        Make<TimelineDirector>();
        Make<AudioListener>();
        Make<AudioAmbient>();
        Make<ParticleSystem>();
        Make<TrailRenderer>();
        Make<LineRenderer>();
        Make<MeshRenderer>();
        Make<SkinnedMeshRenderer>();
        Make<Camera>().GetComponent<Camera>()!.Render();
        Make<Canvas>();
        Make<Text>();
        Make<Button>();
        Make<Worker>();

        // Services last longer than the scene.
        var (runtime, news) = (Runtime.Current, new Observable<int>());
        // The observable stays with the runtime, so the reaction's subscription to it must end
        // with the worker that owns it.
        runtime.Set(news);
        _ = new Reaction<int>(Make<Worker>(), () => news.Value, static _ => { });
        runtime.Set(Make<Worker>().GetComponent<Worker>()!);
        runtime.Get<EventSystem>().Select(Make<InputField>());
    }

    private static SceneObject Make<T>() where T : Component, new() => new SceneObject(typeof(T).Name).AddComponent<T>().SceneObject;

    private static SceneObject Make<T1, T2>() where T1 : Component, new() where T2 : Component, new() => Make<T1>().AddComponent<T2>().SceneObject;

    private sealed class Trigger : Behaviour, ITriggerStayListener
    {
        public void OnTriggerEnter(Collider other)
        {
        }

        public void OnTriggerExit(Collider other)
        {
        }

        public void OnTriggerStay(Collider other)
        {
        }
    }

    /// <summary>
    /// Both routines are still waiting when the scene is unloaded: one for 50 seconds, the other
    /// for a condition that never holds.
    /// </summary>
    private sealed class Worker : Behaviour
    {
        protected override void Start()
        {
            StartRoutine(Work());
            StartRoutine(Rest());
        }

        private static IEnumerator<Wait> Work()
        {
            while (true)
                yield return Wait.Seconds(50);
        }

        private static IEnumerator<Wait> Rest()
        {
            yield return Wait.FixedStep;
            yield return Wait.Until(static () => false);
        }
    }
}
