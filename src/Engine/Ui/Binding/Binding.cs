/*
 * Keeps one field of a component, or its object's activity, in step with values read from source
 * objects. Update reads the pieces of the plan, converts or joins them into _result and calls Show
 * only if something differs. A later change arrives in OnChanged, which queues the binding in
 * BindingSystem, and that calls Update again before the layout. For an editor's value field,
 * WriteBack also stores the edited value in the source and queues a new read.
 */
using System.Collections;
using System.Text;

namespace Engine.Ui;

/// <summary>Binds one field of one component to the values that its template names, and updates it when they change.</summary>
internal sealed partial class Binding(Bindings owner, Component target, BindingPlan plan) : Watcher
{
    [Dependency] private partial BindingSystem BindingSystem { get; }

    private readonly object?[] _values = new object?[plan.Pieces.Length];
    private readonly ValuePath?[] _paths = new ValuePath?[plan.Pieces.Length];
    private readonly Type?[] _types = new Type?[plan.Pieces.Length];
    private object? _result;
    private List<object?>? _items;
    private int _languageVersion = -1;
    private bool _isFresh = true;
    private bool _differs;
    private bool _isWaiting;
    private bool _isShowing;

    public Component Target => target;
    public BindingPlan Plan => plan;

    /// <summary>Reads the values, sets the field if the result differs, and subscribes to later changes.</summary>
    public void Update()
    {
        // Cleared before reading, so that a change during the update can queue the binding again.
        _isWaiting = false;
        if (!target.Exists() || !owner.IsActiveAndEnabled)
            return;

        // An error ends here, so BindingSystem.Run goes on to the next binding. If the first read
        // throws, _isFresh stays true and the next update counts as the first.
        try
        {
            ReadAgain();
            if (_isFresh && target is IEditor editor && WidgetType.Of(target.GetType()).Value == plan.Field)
                editor.WhenEdited(WriteBack);

            _isFresh = false;
            if (_differs)
                Show();
        }
        catch (Exception exception)
        {
            Log.Error($"{plan.Place}: {exception.Message}");
        }
    }

    public override string ToString() => plan.Place;

    protected override void Read()
    {
        _differs = _isFresh;
        // Reads on after a difference is found, because reading also subscribes to changes.
        for (var i = 0; i < _values.Length; i++)
            _differs |= Read(i);

        // Items count as changed at each read, and a text also when only the language has changed,
        // though its values are equal.
        if (ValueFit.IsItems(plan.Type))
            ReadItems();
        else if (NeedsTexts && _languageVersion != BindingSystem.LanguageVersion)
            _differs = true;

        if (!_differs)
            return;

        _languageVersion = BindingSystem.LanguageVersion;
        _result = _items ?? (plan.IsJoined ? Join() : ValueFit.Convert(_values[0], plan.Type, plan.Pieces[0]));
    }

    protected internal override void OnChanged()
    {
        // Three changes before the next update queue the binding just once.
        if (_isWaiting)
            return;

        _isWaiting = true;
        BindingSystem.Add(this);
    }

    private bool NeedsTexts => plan.IsJoined || plan.Type == typeof(string);

    private bool Read(int index)
    {
        var piece = plan.Pieces[index];
        if (piece.IsPlain)
            return false;

        var source = owner.SourceAt(plan.Levels[index]);
        if (source == null)
        {
            var was = _values[index];
            _values[index] = null;
            return was != null;
        }

        // The path is looked up again only when the source's class changes; another item of the
        // same class reuses it.
        if (_types[index] != source.GetType())
        {
            _types[index] = source.GetType();
            _paths[index] = ValuePath.Find(source.GetType(), piece.Path, out var problem) ?? throw new InvalidOperationException(problem);
        }

        return _paths[index]!.Read(source, ref _values[index]);
    }

    /// <summary>Enumerates the items while <see cref="Watcher.Read"/> runs, so that changes of the list itself are subscribed to.</summary>
    private void ReadItems()
    {
        _items ??= [];
        _items.Clear();
        foreach (var item in (IEnumerable?)_values[0] ?? Array.Empty<object>())
            _items.Add(item);

        _differs = true;
    }

    private object? Join()
    {
        var text = new StringBuilder();
        for (var i = 0; i < _values.Length; i++)
            text.Append(plan.Pieces[i].IsPlain ? plan.Pieces[i].Text : BindingSystem.Write(_values[i], plan.Pieces[i].Format));

        // For a field that is not a text, the joined text serves to look up an asset.
        return plan.Type == typeof(string) ? text.ToString() : ValueFit.FindAsset(text.ToString(), plan.Type);
    }

    private void Show()
    {
        // If setting the field makes the control report an edit, WriteBack ignores it while this
        // is true.
        _isShowing = true;
        try
        {
            plan.Field?.Change(target, _result);
        }
        finally
        {
            _isShowing = false;
        }

        if (plan.ShowsObject)
            target.SceneObject.SetActive(_result is bool truth ? truth : _result is string text ? text.Length > 0 : _result != null);
    }

    /// <summary>Writes a value that the player has chosen back to its source.</summary>
    private void WriteBack(object? value)
    {
        // A joined text cannot be split into its values again, so it is not written back.
        if (_isShowing || plan.IsJoined || owner.SourceAt(plan.Levels[0]) is not { } source || ValuePath.Find(source.GetType(), plan.Pieces[0].Path, out _) is not { } path)
            return;

        if (path.Type.IsEnum && value is int number)
            value = Enum.ToObject(path.Type, number);

        // The control's value then counts as the last one read: if the source turns a written 12
        // into 10, the next read finds a difference and shows 10.
        path.Write(source, plan.Pieces[0].IsNegated && value is bool truth ? !truth : value);
        (_values[0], _result) = (value, value);

        // The source may have rejected the value; the control must then show the old one again.
        OnChanged();
    }
}
