/*
 * Walks through a configured list of lion texts by index, where each text's timer shows the next
 * one, so FixedUpdate has nothing to do.
 */
using Game.Platform.Texts;

namespace Game.Screens.Tutorials;

/// <summary>Shows several texts of the lion, one after the other.</summary>
public sealed partial class OnboardingDialogStep : OnboardingTutorialStep
{
    [Field] private List<DialogData> _dialogs = [];

    public override void Start()
    {
        base.Start();
        Show(0);
    }

    public override void FixedUpdate()
    {
    }

    private void Show(int index)
    {
        // Running past the end finishes the step, so the last text also keeps its full delay. An
        // empty list finishes within Start.
        if (index >= _dialogs.Count)
        {
            Finished();
            return;
        }

        Say(_dialogs[index].Text);
        After(_dialogs[index].DelayInSeconds, () => Show(index + 1));
    }

    public sealed partial class DialogData : IContentRecord
    {
        [Field, TextKey] public string Text { get; private set; } = "";
        [Field] public float DelayInSeconds { get; private set; }
    }
}
