/*
 * A network behaviour that writes down which start callbacks it gets and in what order, and counts
 * its ticks and the changes of its synchronised Age. Tests read Story as one line of words.
 */
using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Tests.Simulation;

/// <summary>Records the order of its callbacks at the start.</summary>
public sealed partial class Cub : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    private readonly List<string> _story = [];

    [Sync] public partial int Age { get; set; }

    public string Story => string.Join(' ', _story);
    public int TickCount { get; private set; }
    public int HookCount { get; private set; }

    public void FixedUpdateLoop() => TickCount++;

    protected override void AwakeCallback()
    {
        _story.Add("awake");
        // Registered during awake; the place of "ready" in the story shows when such handlers run.
        AddStartHandler(_ => _story.Add("ready"));
    }

    protected override void StartServerCallback() => _story.Add("server");
    protected override void StartClientCallback() => _story.Add("client");
    protected override void StartLocalPlayerCallback() => _story.Add("player");
    protected override void StartCallback() => _story.Add("start");

    /// <summary>
    /// Counts the change and then stores the value itself.
    /// </summary>
    private void OnAgeChanging(int age)
    {
        HookCount++;
        Age = age;
    }
}
