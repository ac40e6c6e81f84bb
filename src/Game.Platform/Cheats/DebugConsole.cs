using System.Reflection;
using Engine.Input;

namespace Game.Platform.Cheats;

/// <summary>The entries of the debug console, and the methods that handle its buttons and keys.</summary>
/// <remarks>It is unreachable in a program that was started without cheats.</remarks>
public sealed class DebugConsole
{
    private readonly ObservableList<DebugOptionsContainer> _listed = [];
    private readonly Dictionary<object, DebugOptionsContainer> _known = new(ReferenceEqualityComparer.Instance);
    private readonly List<Answer> _answers = [];
    private readonly List<Shortcut> _shortcuts = [];

    /// <summary>The listed entries, in the order in which they were added.</summary>
    public IEnumerable<DebugEntry> Entries => _listed.SelectMany(static container => container.Entries);

    /// <summary>Lists the members of an object, if they are not listed yet.</summary>
    public void Add(object options)
    {
        var container = Read(options);
        if (_listed.Contains(container))
            return;

        container.OnShow();
        _listed.Add(container);
    }

    /// <summary>Removes the members of an object. Does nothing if they are not listed.</summary>
    public void Remove(object options)
    {
        if (_known.TryGetValue(options, out var container))
            _listed.Remove(container);
    }

    /// <summary>Lists all entries of a page.</summary>
    public void Show(string page)
    {
        foreach (var part in PartsOf(page))
            Add(part.Options);
    }

    public void Hide(string page)
    {
        foreach (var part in PartsOf(page))
            Remove(part.Options);
    }

    /// <summary>The entries of a page, even if it is not listed.</summary>
    public IEnumerable<DebugEntry> EntriesOf(string page) => PartsOf(page).SelectMany(part => Read(part.Options).Entries);

    /// <summary>
    /// Lets an object's methods handle <see cref="AnswersAttribute">buttons</see> and
    /// <see cref="ShortcutAttribute">keys</see>, until the result is disposed of.
    /// </summary>
    public IDisposable Listen(object listener)
    {
        var methods = listener.GetType().GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        _answers.AddRange(from method in methods from mark in method.GetCustomAttributes<AnswersAttribute>() select new Answer(listener, method, mark.Button ?? method.Name));
        _shortcuts.AddRange(from method in methods from mark in method.GetCustomAttributes<ShortcutAttribute>() select new Shortcut(listener, method, mark.Keys));
        return new Listening(() =>
        {
            _answers.RemoveAll(answer => answer.Listener == listener);
            _shortcuts.RemoveAll(shortcut => shortcut.Listener == listener);
        });
    }

    /// <summary>Runs the shortcuts that were pressed in this frame, and hides their keys from the game.</summary>
    public void HearKeys(InputState input)
    {
        var hasHeard = false;

        // A loop by index, because a shortcut may add or remove listeners.
        for (var i = 0; i < _shortcuts.Count; i++)
        {
            // Of several pressed key combinations, only the first one runs.
            var shortcut = _shortcuts[i];
            if ((hasHeard && shortcut.Keys.Count > 1) || !shortcut.WasPressed(input))
                continue;

            hasHeard |= shortcut.Keys.Count > 1;
            Guard.Run(shortcut.Carry);
        }

        foreach (var shortcut in _shortcuts)
            shortcut.Take(input);
    }

    /// <summary>Whether a listener handles a button now.</summary>
    internal bool IsAnswered(object options, string button) => _answers.Exists(answer => answer.Fits(options, button));

    /// <summary>The keys that have the same effect as a button, such as "Shift V Up".</summary>
    internal string FindKeys(object options, string button) =>
        _shortcuts.Find(shortcut => _answers.Exists(answer => answer.Method == shortcut.Method && answer.Fits(options, button))) is { } found ? string.Join(' ', found.Keys) : "";

    /// <summary>Calls all listeners of a button, in the order in which they were added.</summary>
    internal void Call(object options, string button)
    {
        foreach (var answer in _answers.FindAll(answer => answer.Fits(options, button)))
            Guard.Run(() => answer.Give(options));
    }

    private static IEnumerable<DebugPageAttribute> PartsOf(string page) => Classes.With<DebugPageAttribute>().Where(part => part.Page == page);

    private DebugOptionsContainer Read(object options)
    {
        if (!_known.TryGetValue(options, out var container))
            _known[options] = container = options as DebugOptionsContainer ?? new DebugOptionsContainer(DebugOptionsReader.Read(options, this));

        return container;
    }

    private static void Invoke(object listener, MethodInfo method, object[]? arguments) =>
        (method.Invoke(listener, BindingFlags.DoNotWrapExceptions, null, arguments, null) as Task)?.Forget();

    /// <summary>A method that handles a button.</summary>
    private sealed record Answer(object Listener, MethodInfo Method, string Button)
    {
        private readonly Type? _options = Method.GetParameters().FirstOrDefault()?.ParameterType;

        public bool Fits(object options, string button) => Button == button && (_options == null || _options.IsInstanceOfType(options));

        public void Give(object options) => Invoke(Listener, Method, _options == null ? null : [options]);
    }

    private sealed record Shortcut(object Listener, MethodInfo Method, IReadOnlyList<Key> Keys)
    {
        private static bool IsDown(InputState input, Key key) => input.IsHeld(key) || input.IsTaken(key);

        public bool WasPressed(InputState input) => input.WasPressed(Keys[^1]) && Keys.SkipLast(1).All(key => IsDown(input, key));

        public void Carry() => Invoke(Listener, Method, null);

        /// <summary>
        /// Hides the keys of the combination from the game, even before it is complete: from the moment when its first key is held.
        /// </summary>
        public void Take(InputState input)
        {
            if (!IsDown(input, Keys[0]) && !input.WasPressed(Keys[0]))
                return;

            foreach (var key in Keys.Count == 1 ? Keys : Keys.Skip(1))
            {
                if (input.IsHeld(key) || input.WasPressed(key))
                    input.Take(key);
            }
        }
    }

    private sealed class Listening(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
