/*
 * Lists the letters of a mailbox and keeps track of the one being read. Read moves the choice to a
 * letter, and Delete removes the chosen letter and clears the choice.
 */
using Engine;
using Engine.Ui;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>An inbox with letters that can be read and deleted.</summary>
[Screen]
internal sealed partial class SampleInboxController : MenuController<SampleInboxView>
{
    [Dependency] private partial SampleMailbox Mailbox { get; }
    [Bind] public IObservableList<Letter> Letters => Mailbox.Letters;
    [Bind] public partial Letter? Chosen { get; set; }

    [Handler]
    private void Read(Letter letter)
    {
        // The old mark goes first, so at most one letter is marked. Reading the same letter again
        // clears and then restores its mark.
        if (Chosen != null)
            Chosen.IsChosen = false;

        Chosen = letter;
        (letter.IsChosen, letter.IsNew) = (true, false);
    }

    [Handler]
    private void Delete()
    {
        Mailbox.Letters.Remove(Chosen!);
        // Cleared so that the next Read does not touch the removed letter.
        Chosen = null;
    }

    [Sample] private static SampleMailbox Sample() => new(["Welcome!", "Your clan is waiting", "你好"]);
    /// <summary>
    /// Needs at least one letter; the sample mailbox has three.
    /// </summary>
    [Sample] private static Action<SampleInboxController> Open() => static inbox => inbox.Read(inbox.Letters[0]);
}

internal sealed class SampleMailbox(IEnumerable<string> subjects)
{
    public SampleMailbox()
        : this([])
    {
    }

    public ObservableList<Letter> Letters { get; } = new(subjects.Select(static subject => new Letter(subject, $"{subject} And a lot more, so much that it needs more than one line to say it all, and then another one.")));
}

internal sealed partial record Letter(string Subject, string Body)
{
    /// <summary>
    /// True for a new letter, until Read clears it.
    /// </summary>
    [Bind] public partial bool IsNew { get; set; } = true;
    [Bind] public partial bool IsChosen { get; set; }
}
