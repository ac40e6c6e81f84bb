/*
 * Builds a page with one switch for each status and status value in the configuration asset. A
 * switch adds its key to a list in the shared cheat options or removes it, and at the limit the
 * unselected switches leave the page until one is freed. Picks reach the server only when the
 * tester runs the update action.
 */
using Engine.Network;
using Game.Match.Status;
using Game.Platform.Cheats;

namespace Game.Match.Cheats;

/// <summary>Lets testers select a few statuses and status values. The match server then reports their changes.</summary>
[DebugPage(DebugPages.Cheats)]
public sealed partial class StatusDebugOptions : DebugOptionsContainer
{
    private const string Debugger = "Status System Debugger";

    /// <summary>Limit for statuses and values together.</summary>
    internal const int MostPicked = 5;

    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial NetworkClient Client { get; }
    [Dependency] private partial DebugOptionsCheats Options { get; }

    /// <summary>
    /// Keeps every switch, also while it is off the page, so that it can be added again.
    /// </summary>
    private readonly List<(DebugEntry Entry, List<int> Picked, int Key)> _picks = [];

    public StatusDebugOptions()
    {
        var config = Assets.Load<StatusSystemConfig>("StatusSystemConfig")!;
        Add(new ActionEntry("Update Server Setup", UpdateServer) { Category = Debugger, Sort = 0, FindListener = () => Client.IsConnected });
        Add(new SwitchEntry("Enable Debugger", () => Options.StatusSystemDebug, value => Options.StatusSystemDebug = value) { Category = Debugger, Sort = 1 });
        foreach (var status in config.StatusExecutionOrder)
            Offer($"Status: {status.Name}", Options.SelectedStatusSystemBehaviours, status.BehaviourKey);

        foreach (var value in config.StatusValues)
            Offer($"Value: {value.Name}", Options.SelectedStatusSystemValues, value.ValueKey);
    }

    private int Picked => Options.SelectedStatusSystemBehaviours.Count + Options.SelectedStatusSystemValues.Count;

    protected override void OnShow() => ShowUnselectedStatusSystemOptions();

    private void Offer(string name, List<int> picked, int key)
    {
        // Sorts 0 and 1 are taken, so the first switch gets 2. The lambdas hold on to the list
        // itself, so the options must keep the same instance.
        var entry = new SwitchEntry(name, () => picked.Contains(key), _ => Toggle(picked, key)) { Category = Debugger, Sort = _picks.Count + 2 };
        _picks.Add((entry, picked, key));
        Add(entry);
    }

    private void Toggle(List<int> picked, int key)
    {
        // The list decides the direction, not the switch's new value. With four picked, a fifth
        // hides the rest; removing one brings them back.
        if (picked.Remove(key))
        {
            ShowUnselectedStatusSystemOptions();
        }
        else if (Picked < MostPicked)
        {
            picked.Add(key);
            if (Picked == MostPicked)
                HideUnselectedStatusSystemOptions();
        }
    }

    /// <summary>
    /// Also passes entries to Add that are still on the page.
    /// </summary>
    private void ShowUnselectedStatusSystemOptions() => _picks.ForEach(pick => Add(pick.Entry));

    private void HideUnselectedStatusSystemOptions() => _picks.FindAll(static pick => !pick.Picked.Contains(pick.Key)).ForEach(pick => Remove(pick.Entry));

    private void UpdateServer() => Client.Send(StatusSystemDebuggerSetupMessage.FromCheats());
}
