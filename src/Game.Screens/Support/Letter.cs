/*
 * Holds the player's answers to one form and turns them into a ticket. Letter creates one Answer
 * per question: a Choice if the question has options, otherwise a Sentence. The views edit the
 * answers' values in place, and Write reads them when the letter is sent.
 */
using Protos;

namespace Game.Screens.Support;

/// <summary>A player's message to the support: a form with answers.</summary>
public sealed partial class Letter(SupportForm form)
{
    public SupportForm Form => form;
    [Bind] public string Label => form.Label;

    public IReadOnlyList<Answer> Answers { get; } = [.. form.Fields.Select(static Answer (question) => question.Options.Count > 0 ? new Choice(question) : new Sentence(question))];

    /// <summary>Whether at least one text field is filled in.</summary>
    [Bind] public bool IsWritten => Answers.Any(static answer => answer is Sentence { Value.Length: > 0 });

    [Bind] public partial bool IsChosen { get; set; }

    /// <summary>
    /// Includes answers left empty. Question numbers must be unique within a form, because adding a
    /// key twice to the ticket's map throws.
    /// </summary>
    public SupportTicket Write()
    {
        var ticket = new SupportTicket { Form = form.Number };
        foreach (var answer in Answers)
            ticket.Fields.Add(answer.Question.Number, answer.Value);

        return ticket;
    }
}

/// <summary>The answer to a question.</summary>
public abstract partial class Answer(SupportField question)
{
    public SupportField Question => question;
    public abstract string Value { get; set; }

    [Bind] public string Label => question.Label;
    [Bind] public string Description => question.Description;
}

/// <summary>An answer that the player types.</summary>
public sealed partial class Sentence(SupportField question) : Answer(question)
{
    [Bind] public override partial string Value { get; set; } = "";
}

/// <summary>An answer that the player selects from a list.</summary>
public sealed partial class Choice : Answer
{
    public Choice(SupportField question) : base(question)
    {
        // Preselects the first option, so a choice has a value from the start. This needs a
        // question with at least one option.
        Value = question.Options[0];
        Options = [.. question.Options.Select(value => new Option(this, value))];
    }

    [Bind] public override partial string Value { get; set; }
    [Bind] public IReadOnlyList<Option> Options { get; }

    public sealed class Option(Choice choice, string name)
    {
        [Bind] public string Label => $"usdk_field_option_{name}";

        [Bind]
        public bool IsChosen
        {
            get => choice.Value == name;
            // Only true changes the value. With options A and B and A chosen, setting B to true
            // makes A read false; setting A to false afterwards leaves B chosen.
            set => choice.Value = value ? name : choice.Value;
        }
    }
}
