using System.Numerics;
using Engine.Input;

namespace Engine.Ui;

/// <summary>What a field takes.</summary>
public enum CharacterSet
{
    All,

    /// <summary>Letters of any script, digits and blanks.</summary>
    LettersAndDigits,
}

/// <summary>Lets a player type a text, with an input method where the system has one.</summary>
/// <remarks>Where its text wraps, it goes on in further lines, in the style "area". Their breaks are the field's own: the text has none.</remarks>
[Widget(Value = "text")]
public sealed partial class InputField : Selectable, IPointerClickHandler, ISelectHandler, IDeselectHandler, ISubmitHandler, IEditor
{
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial ITextInputDevice? TextInputDevice { get; }
    [Dependency] private partial IClipboard? Clipboard { get; }

    private const float BlinkSeconds = 0.53f;

    [Field] private Text? _textComponent;
    [Field] private Graphic? _placeholder;
    [Field] private RectTransform? _caret;
    [Field] private RectTransform? _selection;
    [Field] private string _text = "";

    /// <summary>The most characters that fit, in UTF-16 units; 0 for no limit.</summary>
    [Field] public int CharacterLimit { get; set; }

    /// <summary>What players can write; text that code sets stays as it is.</summary>
    [Field]
    public CharacterSet Accepts
    {
        get => _editor.Accepted;
        set => _editor.Accepted = value;
    }

    /// <summary>Small letters turn into capitals as they are typed or pasted, as in codes.</summary>
    [Field]
    public bool Capitalizes
    {
        get => _editor.Capitalizes;
        set => _editor.Capitalizes = value;
    }

    [Field] private bool _isPassword;

    /// <summary>Whoever types as soon as the field is there writes into it, in place of what it proposes.</summary>
    [Field] public bool TakesKeyboard { get; set; }

    [Field] public ObjectEvent<string> OnValueChanged { get; private set; } = new();
    [Field] public ObjectEvent<string> OnEndEdit { get; private set; } = new();

    /// <summary>Raised by the enter key.</summary>
    [Field(Alias = "onSubmit")] public ObjectEvent<string> OnSubmitted { get; private set; } = new();

    private readonly TextEditor _editor = new();
    private bool _proposes;
    private string _shownComposition = "";

    public string Text
    {
        get => _text;
        set => Set(value, tell: true);
    }

    /// <summary>What stands in the empty field.</summary>
    [Field]
    public string Hint
    {
        get => _placeholder is Text hint && hint.Exists() ? hint.Value : "";
        set
        {
            if (_placeholder is Text hint && hint.Exists())
                hint.Value = value;
        }
    }

    public bool IsFocused { get; private set; }

    /// <summary>It has taken the keyboard by itself, and nobody has typed or tapped there since.</summary>
    public bool IsUntouched => _proposes;

    void IEditor.WhenEdited(Action<object?> edited) => OnValueChanged.Add(value => edited(value));
    /// <summary>Changes the text without telling anyone.</summary>
    public void SetQuietly(string text) => Set(text, tell: false);

    /// <summary>Takes the keyboard.</summary>
    /// <param name="selectsAll">The first letter takes the place of what stands there.</param>
    public void ActivateInputField(bool selectsAll = false)
    {
        Events.Select(SceneObject);
        _proposes = selectsAll;
        if (!selectsAll)
            return;

        _editor.SelectAll();
        Show();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!IsFocused || !_textComponent.Exists() || !CanvasPoints.TryFindLocal(_textComponent.RectTransform, pointer.Position, out var point))
            return;

        _proposes = false;
        _editor.MoveTo(IndexAt(_textComponent, point), keepAnchor: false);
    }

    public void OnSelect()
    {
        if (!IsInteractable || IsFocused)
            return;

        IsFocused = true;
        _editor.Begin(_text);
        Input.Typed += Type;
        Input.KeyPressed += Press;
        if (TextInputDevice is { } device)
            device.Start(PlaceOnScreen);

        Show();
    }

    public void OnDeselect()
    {
        if (!IsFocused)
            return;

        IsFocused = _proposes = false;
        Input.Typed -= Type;
        Input.KeyPressed -= Press;
        TextInputDevice?.Stop();
        Input.SetComposition("");
        Show();
        OnEndEdit.Invoke(_text);
    }

    public void OnSubmit()
    {
        if (IsFocused && Input.Composition.Length == 0)
            OnSubmitted.Invoke(_text);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Show();
        if (TakesKeyboard)
            ActivateInputField(selectsAll: true);
    }

    protected override void OnDisable()
    {
        if (IsFocused)
            Events.Select(null);

        base.OnDisable();
    }

    protected override void Update()
    {
        if (!IsFocused)
            return;

        if (Input.Composition != _shownComposition)
            Show();

        if (_caret.Exists())
            _caret.SceneObject.SetActive(Runtime.Current.Time.UnscaledNow % (BlinkSeconds * 2) < BlinkSeconds);
    }

    private void Type(string text)
    {
        _editor.Insert(text.ReplaceLineEndings(" "), CharacterLimit);
        Apply();
    }

    private void Press(KeyPress press)
    {
        if (press.Key == Key.Escape)
        {
            Events.Select(null);
            return;
        }

        var copiesSecret = _isPassword && press is { Command: true, Key: Key.C or Key.X };
        if (!copiesSecret && (MoveToLine(press) || _editor.Press(press, Clipboard)))
            Apply();
    }

    private void Apply()
    {
        _proposes = false;
        Set(_editor.Text, tell: true);
        Show();
    }

    private void Set(string text, bool tell)
    {
        if (CharacterLimit > 0 && text.Length > CharacterLimit)
            text = text[..TextEditor.WholeLength(text, CharacterLimit)];

        if (_editor.Text != text)
            _editor.Begin(text);
        if (_proposes)
            _editor.SelectAll();

        if (_text == text)
            return;

        _text = text;

        Show();
        if (tell)
            OnValueChanged.Invoke(text);
    }
}
