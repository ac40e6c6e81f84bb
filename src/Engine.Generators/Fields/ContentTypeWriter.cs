/*
 * Builds the generated half of one partial type: its copying code, its property bodies and a
 * nested table through which fields are read and set by index. Write collects the text in one
 * StringBuilder and picks the copying code by kind: a Copy method for structs that need it,
 * overrides for engine objects, an IContentRecord implementation for other classes. PartialWriter
 * then wraps the text in the type's declaration. The same filtered field array goes to all steps,
 * because a field's position in it is its index in the table, Get and Set.
 */
using System.Linq;
using System.Text;
using Engine.Generators.Reuse;
using Engine.Generators.Ui;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Fields;

/// <summary>Generates the copying and the field table of one type.</summary>
internal static class ContentTypeWriter
{
    private const string Task = "System.Threading.Tasks.Task";

    public static GeneratedType Write(INamedTypeSymbol type)
    {
        var members = new StringBuilder();
        // Members that FieldRules rejects are dropped, so that no assignment to them is generated;
        // FieldAnalyzer reports them.
        var fields = type.MarkedFields().Where(FieldRules.IsWritable).ToArray();
        var bases = "";
        if (type.TypeKind == TypeKind.Struct)
            bases = WriteValue(members, type, fields);
        else if (type.IsEngineObject())
            WriteEngineObject(members, type, fields);
        else
            bases = WriteRecord(members, type, fields);

        foreach (var property in fields.Where(FieldProperty.IsWritten))
            FieldProperty.WriteImplementation(members, (IPropertySymbol)property);

        WriteFacts(members, type, fields);
        // A class gets a name only if a plain new can create it. Structs, abstract and generic
        // types pass null, as does a class that is nested in a generic type or has a base that is.
        var isNamed = !type.IsAbstract && !type.IsGenericType && type.TypeKind == TypeKind.Class && type.IsReachable()
            && !type.BasesAndSelf().Any(static level => level.ContainingType is { IsGenericType: true }) && CanCreate(type);
        return new GeneratedType(
            type.FileName("Content"),
            PartialWriter.Wrap(type, members.ToString(), bases),
            isNamed ? type.Name : null,
            type.FindAttribute(UiFacts.Widget)?.ConstructorArguments.FirstOrDefault().Value as string,
            type.ToDisplayString(),
            type.Code());
    }

    private static void WriteEngineObject(StringBuilder code, INamedTypeSymbol type, ISymbol[] fields)
    {
        var self = type.Code();
        var engine = type.BasesAndSelf().First(static level => level.Is(ContentFacts.EngineObject)).ContainingAssembly;
        // C# requires the override of a protected internal member to repeat both words where the
        // internal part is accessible, and to say only protected in an assembly without that
        // access.
        var isFriend = SymbolEqualityComparer.Default.Equals(engine, type.ContainingAssembly) || engine.GivesAccessTo(type.ContainingAssembly);
        var access = isFriend ? "protected internal" : "protected";
        // A type with its own CopyFields override still gets CopyMarkedFields, which that override
        // can call; a second override would not compile.
        var isHandWritten = type.GetMembers("CopyFields").Any(static member => member is IMethodSymbol { IsOverride: true });
        if (fields.Length > 0)
        {
            if (!isHandWritten)
                code.Append($"{access} override void CopyFields(global::Engine.EngineObject source, global::Engine.CopyContext copy)\n{{\nbase.CopyFields(source, copy);\nif (source is {self} same)\nCopyMarkedFields(same, copy);\n}}\n");

            WriteAssignments(code.Append($"private void CopyMarkedFields({self} source, global::Engine.CopyContext copy)\n"), fields);
        }

        // The GetType check keeps a derived class without its own override from being copied as
        // this class: the call then climbs to base.CreateSame instead of creating an object of the
        // wrong type.
        if (!type.IsAbstract && CanCreate(type) && !type.GetMembers("CreateSame").Any())
            code.Append($"{access} override global::Engine.EngineObject CreateSame() => GetType() == typeof({self}) ? new {self}() : base.CreateSame();\n");
    }

    /// <summary>
    /// Returns the interface for the base list, since an explicit implementation needs it listed on
    /// the type itself. Each generated level thus answers the interface call with its own
    /// CopyRecordFields, which first calls that of the nearest generated base, so fields are copied
    /// from the topmost base down.
    /// </summary>
    private static string WriteRecord(StringBuilder code, INamedTypeSymbol type, ISymbol[] fields)
    {
        var self = type.Code();
        var above = type.ContentBase();
        code.Append(type.IsSealed ? "private" : "protected").Append($" void CopyRecordFields({self} source, global::Engine.CopyContext copy)\n");
        WriteAssignments(code, fields, above == null ? "" : $"base.CopyRecordFields(({above.Code()})source, copy);\n");
        code.Append("global::Engine.IContentRecord global::Engine.IContentRecord.CreateSame() => ");
        code.Append(type.IsAbstract || !CanCreate(type)
            ? "throw new global::System.InvalidOperationException(GetType() + \" cannot be copied.\");\n"
            : $"new {self}();\n");
        code.Append($"void global::Engine.IContentRecord.CopyFields(global::Engine.IContentRecord source, global::Engine.CopyContext copy) => CopyRecordFields(({self})source, copy);\n");
        if (ReuseGenerator.IsReusableRecord(type))
            WriteStartOver(code, type, above);

        return "global::" + ContentFacts.Record;
    }

    private static void WriteStartOver(StringBuilder code, INamedTypeSymbol type, INamedTypeSymbol? above)
    {
        var self = type.Code();
        var members = new StringBuilder();
        if (above != null && ReuseGenerator.IsReusableRecord(above))
            members.Append($"base.StartOverRecord(({above.Code()})same);\n");

        // A text returned by WriteMembers becomes an #error line of its own, which stops the build
        // and shows the reason.
        if (ReuseGenerator.WriteMembers(members, type) is { } problem)
            members.Append($"#error {type.Name} is reusable, but {problem}.\n");

        code.Append($"{(type.IsSealed ? "private" : "protected")} void StartOverRecord({self} same)\n{{\n{members}}}\n");
        code.Append($"void global::Engine.IContentRecord.StartOver(global::Engine.IContentRecord fresh) => StartOverRecord(({self})fresh);\n");
    }

    /// <summary>
    /// Writes nothing and returns an empty base list when plain assignment already copies the
    /// struct. Otherwise Copy starts from a new value and fills the given fields, so that other
    /// fields keep what the constructor gives them.
    /// </summary>
    private static string WriteValue(StringBuilder code, INamedTypeSymbol type, ISymbol[] fields)
    {
        if (!CopyExpression.NeedsDeepCopy(type))
            return "";

        var self = type.Code();
        code.Append($"{self} global::Engine.IContentValue<{self}>.Copy(global::Engine.CopyContext copy)\n{{\nvar made = new {self}();\n");
        foreach (var field in fields)
            code.Append($"made.{field.Name} = {CopyExpression.Of(CopyExpression.TypeOf(field), "this." + field.Name)};\n");

        code.Append("return made;\n}\n");
        return $"global::Engine.IContentValue<{self}>";
    }

    /// <summary>
    /// The generated if has no braces and governs only the assignment that follows, so nothing may
    /// be appended between the two. For a late property Icon, source._lateIcon is taken over first;
    /// if it is null, the value itself is copied to ContentFacts__.ValueOfIcon(this), past the
    /// setter and its change report.
    /// </summary>
    private static void WriteAssignments(StringBuilder code, ISymbol[] fields, string first = "")
    {
        code.Append("{\n").Append(first);
        foreach (var field in fields)
        {
            // A reference whose assets are not loaded yet is copied without loading them.
            if (FieldProperty.IsLate(field))
                code.Append($"if ((this.{FieldProperty.LateName(field)} = source.{FieldProperty.LateName(field)}) == null)\n");

            code.Append($"{FieldProperty.Target(field, "this")} = {CopyExpression.Of(CopyExpression.TypeOf(field), "source." + field.Name)};\n");
        }

        code.Append("}\n");
    }

    private static void WriteFacts(StringBuilder code, INamedTypeSymbol type, ISymbol[] fields)
    {
        var self = type.Code();
        var above = type.TypeKind == TypeKind.Class ? type.ContentBase() : null;
        var handlers = type.GetMembers().OfType<IMethodSymbol>()
            .Where(static method => method.FindAttribute(ContentFacts.Handler) != null && FieldRules.IsCallable(method)).ToArray();
        // Unsafe.Unbox gives a reference into the box, so that Set changes the owner itself; a
        // cast would change a copy that is then lost.
        var target = type.TypeKind == TypeKind.Struct
            ? $"ref var target = ref global::System.Runtime.CompilerServices.Unsafe.Unbox<{self}>(owner);"
            : $"var target = ({self})owner;";

        code.Append("[global::System.ComponentModel.EditorBrowsable(global::System.ComponentModel.EditorBrowsableState.Never)]\n");
        // The facts class of a generated base is inherited under the same name, so the derived one
        // needs new to hide it without a warning.
        code.Append($"public {(above == null ? "" : "new ")}static class {ContentFacts.Facts}\n{{\n");
        code.Append($"public static readonly global::Engine.ContentType Type = new(typeof({self}), {(above == null ? "null" : $"{above.Code()}.{ContentFacts.Facts}.Type")}, ");
        code.Append(!type.IsAbstract && CanCreate(type) ? $"static () => new {self}())" : "null)");
        code.Append("\n{\n");
        var changer = new StringBuilder();
        var hasChanger = type.DerivesFrom("Engine.Component") && LiveFields.WriteChanger(changer, target, fields);
        if (fields.Length > 0)
            code.Append($"Getter = Get, Setter = Set, Changer = {(hasChanger ? "Change" : "Set")}, Fields =\n[\n").Append(string.Concat(fields.Select(FieldEntry))).Append("],\n");

        if (handlers.Length > 0)
            code.Append("Caller = Call, Handlers =\n[\n").Append(string.Concat(handlers.Select(HandlerEntry))).Append("],\n");

        code.Append("};\n");
        foreach (var field in fields.Where(FieldProperty.IsWritten))
            FieldProperty.WriteAccessor(code, field, self);

        if (fields.Length > 0)
        {
            code.Append($"private static object Get(object owner, int index)\n{{\n{target}\nswitch (index)\n{{\n");
            for (var i = 0; i < fields.Length; i++)
                code.Append($"case {i}: return target.{fields[i].Name};\n");

            code.Append($"default: return null;\n}}\n}}\nprivate static void Set(object owner, int index, object value)\n{{\n{target}\nswitch (index)\n{{\n");
            for (var i = 0; i < fields.Length; i++)
            {
                code.Append($"case {i}: ");
                // A value that is a LateReference is stored and the assignment after it skipped;
                // any other value clears the late reference and is cast and assigned.
                if (FieldProperty.IsLate(fields[i]))
                    code.Append($"if ((target.{FieldProperty.LateName(fields[i])} = value as global::Engine.LateReference) == null)\n");

                code.Append($"{FieldProperty.Target(fields[i], "target")} = ({CopyExpression.TypeOf(fields[i]).Code()})value; break;\n");
            }

            code.Append("}\n}\n").Append(changer);
        }

        if (handlers.Length > 0)
        {
            code.Append($"private static void Call(object owner, int index, object argument)\n{{\n{target}\nswitch (index)\n{{\n");
            for (var i = 0; i < handlers.Length; i++)
            {
                // Call receives a single object, so two parameters travel as a tuple. For types A
                // and B the arguments become (((A, B))argument).Item1 and (((A,
                // B))argument).Item2; without parameters both strings are empty.
                var argument = ArgumentOf(handlers[i]) is { } given ? $"(({given})argument)" : "";
                var arguments = handlers[i].Parameters.Length > 1 ? $"{argument}.Item1, {argument}.Item2" : argument;
                var call = $"target.{handlers[i].Name}({arguments})";
                code.Append($"case {i}: {(handlers[i].ReturnType.DerivesFrom(Task) ? $"global::Engine.GameTask.Forget({call})" : call)}; break;\n");
            }

            code.Append("}\n}\n");
        }

        code.Append("}\n");
    }

    private static string FieldEntry(ISymbol field)
    {
        var type = CopyExpression.TypeOf(field);
        var alias = field.FindAttribute(ContentFacts.Field)?.Text("Alias");
        // The entry wraps the record's facts in a lambda because a record may hold a list of its
        // own type: read directly, Type would still be null during its own initialiser.
        var record = CopyExpression.RecordIn(type);
        // typeof rejects nullable reference types, so the annotation is removed here and kept as
        // IsOptional.
        return $"new({TypeFacts.Quote(field.Name)}, typeof({type.WithNullableAnnotation(NullableAnnotation.None).Code()})"
            + (alias == null ? "" : $", Alias: {TypeFacts.Quote(alias)}")
            + (record == null ? "" : $", Record: static () => {record.Code()}.{ContentFacts.Facts}.Type")
            + (field.LiveProperty() == null ? "" : ", IsLive: true")
            + (field.FindAttribute(UiFacts.Part) == null ? "" : ", IsPart: true")
            + (FieldProperty.IsLate(field) ? ", IsLate: true" : "")
            + (field.FindAttribute(ContentFacts.Presentation) == null ? "" : ", IsPresentation: true")
            + (type.NullableAnnotation == NullableAnnotation.Annotated ? ", IsOptional: true" : "")
            + "),\n";
    }

    private static string HandlerEntry(IMethodSymbol method)
    {
        var alias = method.FindAttribute(ContentFacts.Handler)!.Text("Alias");
        return $"new({TypeFacts.Quote(method.Name)}, "
            + (ArgumentOf(method) is { } type ? $"typeof({type})" : "null")
            + $", {TypeFacts.Quote(alias)}),\n";
    }

    /// <summary>The type of a handler's argument; for two parameters, a tuple.</summary>
    private static string? ArgumentOf(IMethodSymbol method)
    {
        var types = method.Parameters.Select(static parameter => parameter.Type.WithNullableAnnotation(NullableAnnotation.None).Code()).ToArray();
        return types.Length switch
        {
            0 => null,
            1 => types[0],
            _ => $"({string.Join(", ", types)})",
        };
    }

    /// <summary>
    /// The generated code calls new without arguments or initialiser from inside the type. A
    /// private parameterless constructor is therefore enough, but a required member at any level of
    /// the bases rules a class out.
    /// </summary>
    private static bool CanCreate(INamedTypeSymbol type) =>
        type.TypeKind == TypeKind.Struct
        || (type.InstanceConstructors.Any(static constructor => constructor.Parameters.Length == 0)
            && !type.BasesAndSelf().Any(static level => level.GetMembers().Any(static member => member is IFieldSymbol { IsRequired: true } or IPropertySymbol { IsRequired: true })));
}
