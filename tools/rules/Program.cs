using System.Text;
using Orvane.Rules;

Console.OutputEncoding = Encoding.UTF8;

// Without arguments the folder of the assets is the one above the program.
var assets = args.FirstOrDefault() ?? Folder();
var report = new Report();
var book = RuleBook.Read(Path.Combine(assets, "rules"), report);
foreach (var error in report.Errors) Console.Error.WriteLine(error);
if (report.Errors.Count > 0) return 1;

book.Write(Path.Combine(assets, "config"));
return 0;

static string Folder()
{
    for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        if (File.Exists(Path.Combine(at.FullName, "assets", "README.md"))) return Path.Combine(at.FullName, "assets");

    throw new DirectoryNotFoundException("There are no assets above the program. Name their folder.");
}
